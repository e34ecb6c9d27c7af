namespace Fenwaith.Content;

/// <summary>What comes when the battle's rewards have been counted: a gift, and a question that nobody has to answer.</summary>
internal static class ResultsOffers
{
    public static CommercialController Gift()
    {
        CommercialController gift = null!;
        return gift = new() { FreeCoinsButton = Buttons.Quiet(Words.Gift, () => gift.Show(), Signs.Box) };
    }

    public static Node Question(out LikeRateUsuUI asking)
    {
        LikeRateUsuUI made = null!;
        var (question, reason) = (Frames.Text("", Theme.Lead, side: -1, weight: FontWeight.SemiBold), Frames.Text("", Theme.Small, Theme.Soft, side: -1).Wrapped());
        var yes = Frames.Text("");
        var price = Parts.Money(LikeRateUsuUI.CoinsForRateUs);
        var card = Kit.Column(
            Kit.Row(Kit.Text(question), Kit.Space(), price).Gap(16), Kit.Text(reason), Kit.Space(4),
            Dialogs.Answers(Buttons.Quiet(Words.NotNow, () => made.HideAll()), Buttons.Quiet(Phrase.Same(""), () => made.OnClickYes(), label: yes).Named("Yes")))
            .Gap(8).Pad(22, 18).Wide(440).With(Frames.Panel()).PinCorner(1, 1).SlidesFrom(Slides.Up, out var slide).Named("Question");
        asking = made = new() { Slide = slide, Question = question, Reason = reason, YesLabel = yes, PriceForRatePanel = price };
        return card.With(made);
    }
}
