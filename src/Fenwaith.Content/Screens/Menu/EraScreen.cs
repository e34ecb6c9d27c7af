namespace Fenwaith.Content;

/// <summary>The page on which players choose an era, World War II or modern. Only some builds have both eras.</summary>
internal static class EraScreen
{
    public static Node Build()
    {
        EraSelectorController page = null!;
        var again = Buttons.Secondary(Words.ChooseEra, () => page.ShowEraPanel(), height: Dialogs.HeaderHeight);
        again.Pin(0.5f, 1, 0, Theme.ScreenMargin).IsOn = false;
        var choice = Dialogs.Plain(460,
            Kit.Text(Words.ChooseEra, Theme.Title, weight: FontWeight.Bold, side: 0),
            Kit.Space(4),
            Buttons.Answer(Words.WorldWarEra, () => page.OnClickWW2()),
            Buttons.Answer(Words.ModernEra, () => page.OnClickModern()));
        var screen = Pages.Fading("EraSelector_Canvas", out var slide, dimness: 0.66f, choice)
            .And(again);
        page = new() { Slide = slide, btnBackEra = again };
        return screen.With(page);
    }
}
