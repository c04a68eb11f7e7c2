export default function SurveyDetailPage() {
  return null;
}
