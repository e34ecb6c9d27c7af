namespace Fenwaith.Content;

/// <summary>Two eras to choose from. Only some builds have both.</summary>
internal static class EraScreen
{
    public static Node Build()
    {
        EraSelectorController page = null!;
        var again = Buttons.Quiet(Words.ChooseEra, () => page.ShowEraPanel(), height: Dialogs.HeadHeight).Pin(0.5f, 1, 0, Theme.ScreenMargin);
        again.IsOn = false;
        var choice = Kit.Column(
            Kit.Text(Words.ChooseEra, Theme.Title, weight: FontWeight.Bold, side: 0), Kit.Space(4),
            Buttons.Quiet(Words.WorldWarEra, () => page.OnClickWW2(), height: Buttons.AnswerHeight), Buttons.Quiet(Words.ModernEra, () => page.OnClickModern(), height: Buttons.AnswerHeight))
            .Gap(14).Pad(34, 28).Wide(460).With(Frames.Window()).Named("Frame");
        return Pages.Fading("EraSelector_Canvas", out var slide, dimness: 0.66f, choice).And(again).With(page = new() { Slide = slide, btnBackEra = again });
    }
}
