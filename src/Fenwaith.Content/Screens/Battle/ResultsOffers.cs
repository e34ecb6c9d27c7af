namespace Fenwaith.Content;

/// <summary>Offers that appear once the rewards have been counted: a gift, and a request to rate the game.</summary>
internal static class ResultsOffers
{
    public static FreeCoinsOffer CreateGift(UserSettings profile, Rewards rewards)
    {
        var gift = new CommercialController
        {
            Profile = profile,
            Rewards = rewards,
            FreeCoinsButton = Buttons.BuildSecondaryButton(UiText.Gift, icon: IconSet.Box),
        };
        gift.FreeCoinsButton.WhenClicked(gift.TakeFreeCoins);
        return gift;
    }

    public static RatingPrompt CreateRatingRequest(UserSettings profile, Rewards rewards)
    {
        var request = new RatingPrompt
        {
            Slide = new(),
            Profile = profile,
            Rewards = rewards,
            Market = Market.Instance,
            QuestionLabel = Labels.CreateLabel("", Theme.LeadFontSize, alignment: Alignment.Start, weight: FontWeight.SemiBold),
            ReasonLabel = Labels.CreateLabel("", Theme.SmallFontSize, Theme.MutedText, Alignment.Start).WithWrapping(),
            YesLabel = Labels.CreateLabel(""),
            RewardDisplay = Prices.BuildMoney(RatingPrompt.RewardCoins),
        };
        var yesButton = Buttons.BuildSecondaryButton(Phrase.FromText(""), request.OnClickYes, label: request.YesLabel).Named("Yes");
        var card = Layout.Column().Gap(8).Pad(22, 18).Width(440).With(Frames.CreatePanel()).Named("Question").WithChildren(
            Layout.Row(Layout.Text(request.QuestionLabel), Layout.Space(), request.RewardDisplay).Gap(16),
            Layout.Text(request.ReasonLabel),
            Layout.Space(4),
            Dialogs.BuildAnswerButtons(Buttons.BuildSecondaryButton(UiText.NotNow, request.Hide), yesButton));
        return request.PlaceOn(card.PinToCorner(PinPoint.TopRight).SlideFrom(SlideAnimations.AboveScreen, request.Slide));
    }
}
