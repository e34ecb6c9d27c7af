namespace Fenwaith.Content;

/// <summary>
/// Offers that appear once the rewards have been counted: a gift, and a request to rate the game, which players can ignore.
/// </summary>
internal static class ResultsOffers
{
    public static CommercialController Gift()
    {
        CommercialController gift = null!;
        return gift = new() { FreeCoinsButton = Buttons.Secondary(Words.Gift, () => gift.Show(), IconSet.Box) };
    }

    public static Node RatingRequest(out LikeRateUsuUI asking)
    {
        LikeRateUsuUI made = null!;
        var yes = Frames.Text("");
        var card = Kit.Column().Gap(8).Pad(22, 18).Width(440).With(Frames.Panel()).Named("Question").And(
            Kit.Row().Gap(16).And(
                Kit.Text(out var question, Theme.Lead, side: -1, weight: FontWeight.SemiBold),
                Kit.Space(),
                Parts.Money(LikeRateUsuUI.CoinsForRateUs).As(out var price)),
            Kit.Lines(out var reason, Theme.Small, Theme.Soft, side: -1),
            Kit.Space(4),
            Dialogs.Answers(
                Buttons.Secondary(Words.NotNow, () => made.HideAll()),
                Buttons.Secondary(Phrase.Untranslated(""), () => made.OnClickYes(), label: yes).Named("Yes")));
        card.PinCorner(1, 1).SlidesFrom(Slides.Up, out var slide);
        asking = made = new()
        {
            Slide = slide,
            Question = question,
            Reason = reason,
            YesLabel = yes,
            PriceForRatePanel = price,
        };
        return card.With(made);
    }
}
