import '@/theme/base.css';
