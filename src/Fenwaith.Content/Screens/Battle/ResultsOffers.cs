namespace Fenwaith.Content;

/// <summary>
/// Offers that appear once the rewards have been counted: a gift, and a request to rate the game, which players can ignore.
/// </summary>
internal static class ResultsOffers
{
    public static CommercialController CreateGift()
    {
        CommercialController controller = null!;
        return controller = new() { FreeCoinsButton = Buttons.Secondary(UiText.Gift, () => controller.Show(), IconSet.Box) };
    }

    public static Node BuildRatingRequest(out LikeRateUsuUI controller)
    {
        LikeRateUsuUI createdController = null!;
        var yesLabel = Frames.Text("");
        var card = Layout.Column().Gap(8).Pad(22, 18).Width(440).With(Frames.Panel()).Named("Question").WithChildren(
            Layout.Row().Gap(16).WithChildren(
                Layout.Text(out var questionLabel, Theme.Lead, alignment: -1, weight: FontWeight.SemiBold),
                Layout.Space(),
                UiElements.Money(LikeRateUsuUI.CoinsForRateUs).AssignTo(out var rewardNode)),
            Layout.WrappedText(out var reasonLabel, Theme.Small, Theme.MutedText, alignment: -1),
            Layout.Space(4),
            Dialogs.AnswerButtons(
                Buttons.Secondary(UiText.NotNow, () => createdController.HideAll()),
                Buttons.Secondary(Phrase.Untranslated(""), () => createdController.OnClickYes(), label: yesLabel).Named("Yes")));
        card.PinToCorner(1, 1).SlideFrom(SlideAnimations.Up, out var animator);
        controller = createdController = new()
        {
            Slide = animator,
            Question = questionLabel,
            Reason = reasonLabel,
            YesLabel = yesLabel,
            PriceForRatePanel = rewardNode,
        };
        return card.With(createdController);
    }
}
