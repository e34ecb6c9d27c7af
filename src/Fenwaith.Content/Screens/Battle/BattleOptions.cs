namespace Fenwaith.Content;

/// <summary>The options window of a battle, which also has the buttons to resume or leave.</summary>
internal static class BattleOptions
{
    [Resource("DynaUI/Windows/Options")]
    internal static Node Build()
    {
        var options = new PauseMenu();
        var frame = Dialogs.BuildPlainFrame(Pages.SidePanelWidth,
            BattleWindows.BuildTitle(),
            OptionRows.Build(options),
            Layout.Space(4),
            Dialogs.BuildAnswerButtons(
                Buttons.BuildAnswerButton(UiText.Leave, options.OnClickQuit),
                Buttons.BuildPrimaryAnswerButton(UiText.Resume, options.OnClickResume)),
            Layout.Row(OptionRows.BuildVersion(ShowFrameRate)).Pin(PinPoint.TopLeft, 34, 34),
            OptionRows.BuildCreditsButton().Pin(PinPoint.TopRight, 34, 22));
        var rules = new VisibilityRules();
        frame.With(rules).Add(rules.ShowIf(static () => DebugOptions.ReportsBattleEvents, BuildConnectionTestButtons()));
        return Dialogs.BuildModalWindow("Options", options, frame).WithChildren(Dialogs.BuildEscapeButton(options.OnClickResume));
    }

    private static Node BuildConnectionTestButtons() => Dialogs.BuildAnswerButtons(
        Buttons.BuildSecondaryButton(Phrase.FromText("Disconnect"), ConnectionTest.Disconnect),
        Buttons.BuildSecondaryButton(Phrase.FromText("Reconnect"), ConnectionTest.Reconnect));

    /// <summary>Called for each click on the version. A double-click shows or hides the frame rate.</summary>
    private static void ShowFrameRate() => GameGuiManager.Instance?.FrameRate.OnClick();
}
