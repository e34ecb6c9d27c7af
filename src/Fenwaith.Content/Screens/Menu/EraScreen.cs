namespace Fenwaith.Content;

/// <summary>The page on which players choose an era, World War II or modern. Only some builds have both eras.</summary>
internal static class EraScreen
{
    public static Node Build()
    {
        var page = new EraSelectorController
        {
            ReturnButton = Buttons.BuildSecondaryButton(UiText.ChooseEra, height: Pages.HeaderHeight)
                .Pin(PinPoint.Top, insetY: Theme.ScreenMargin),
        };
        page.ReturnButton.IsOn = false;
        var selectionFrame = Dialogs.BuildPlainFrame(width: 460,
            Layout.Text(UiText.ChooseEra, Theme.TitleFontSize, weight: FontWeight.Bold, alignment: Alignment.Centre),
            Layout.Space(4),
            Buttons.BuildAnswerButton(UiText.WorldWarEra, page.OnClickWW2),
            Buttons.BuildAnswerButton(UiText.ModernEra, page.OnClickModern));
        return Pages.BuildFadingPage("EraSelector_Canvas", page, overlayOpacity: 0.66f, selectionFrame)
            .WithChildren(page.ReturnButton.WhenClicked(page.OpenOrSkip));
    }
}
