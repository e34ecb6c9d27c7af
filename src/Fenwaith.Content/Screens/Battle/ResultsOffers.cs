namespace Fenwaith.Content;

/// <summary>
/// Offers that appear once the rewards have been counted: a gift, and a request to rate the game, which players can ignore.
/// </summary>
internal static class ResultsOffers
{
    public static CommercialController CreateGift()
    {
        CommercialController controller = null!;
        return controller = new() { FreeCoinsButton = Buttons.BuildSecondaryButton(UiText.Gift, () => controller.Show(), IconSet.Box) };
    }

    public static Node BuildRatingRequest(out LikeRateUsuUI controller)
    {
        LikeRateUsuUI createdController = null!;
        var yesLabel = Frames.CreateLabel("");
        var card = Layout.Column().Gap(8).Pad(22, 18).Width(440).With(Frames.CreatePanel()).Named("Question").WithChildren(
            Layout.Row().Gap(16).WithChildren(
                Layout.Text(out var questionLabel, Theme.LeadFontSize, alignment: -1, weight: FontWeight.SemiBold),
                Layout.Space(),
                UiElements.BuildMoney(LikeRateUsuUI.CoinsForRateUs).AssignTo(out var rewardNode)),
            Layout.BuildWrappedText(out var reasonLabel, Theme.SmallFontSize, Theme.MutedText, alignment: -1),
            Layout.Space(4),
            Dialogs.BuildAnswerButtons(
                Buttons.BuildSecondaryButton(UiText.NotNow, () => createdController.HideAll()),
                Buttons.BuildSecondaryButton(Phrase.FromText(""), () => createdController.OnClickYes(), label: yesLabel).Named("Yes")));
        card.PinToCorner(1, 1).SlideFrom(SlideAnimations.AboveScreen, out var animator);
        controller = createdController = new()
        {
            Slide = animator,
            QuestionLabel = questionLabel,
            Reason = reasonLabel,
            YesLabel = yesLabel,
            PriceForRatePanel = rewardNode,
        };
        return card.With(createdController);
    }
}
