namespace Fenwaith.Content;

/// <summary>The page on which players choose an era, World War II or modern. Only some builds have both eras.</summary>
internal static class EraScreen
{
    public static Node Build()
    {
        EraSelectorController page = null!;
        var changeEraButton = Buttons.BuildSecondaryButton(UiText.ChooseEra, () => page.ShowEraPanel(), height: Dialogs.HeaderHeight);
        changeEraButton.Pin(0.5f, 1, 0, Theme.ScreenMargin).IsOn = false;
        var selectionFrame = Dialogs.BuildPlainFrame(460,
            Layout.Text(UiText.ChooseEra, Theme.TitleFontSize, weight: FontWeight.Bold, alignment: 0),
            Layout.Space(4),
            Buttons.BuildAnswerButton(UiText.WorldWarEra, () => page.OnClickWW2()),
            Buttons.BuildAnswerButton(UiText.ModernEra, () => page.OnClickModern()));
        var screen = Pages.BuildFadingPage("EraSelector_Canvas", out var animator, overlayOpacity: 0.66f, selectionFrame)
            .WithChildren(changeEraButton);
        page = new() { Slide = animator, btnBackEra = changeEraButton };
        return screen.With(page);
    }
}
