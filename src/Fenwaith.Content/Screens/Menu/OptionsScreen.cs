namespace Fenwaith.Content;

/// <summary>The side panel with the options.</summary>
public static class OptionsScreen
{
    public static Node Build()
    {
        var options = new OptionsPanelController();
        var languageControl = InputControls.BuildSegmentedControl(selectedIndex: -1, options.OnChangeTranslation,
            Phrase.FromText("English"),
            Phrase.FromText("Русский"));
        var languageSelection = languageControl.Get<SingleChoice>()!;
        options.RegisterRefresh(() => languageSelection.Show(OptionsList.TextLanguageIndex));
        var page = SidePage.Build(PanelState.OptionsPanelName, "OptionsPanelAnim", UiText.Options, OptionsPanelController.OnClickBack,
            OptionRows.Build(options),
            OptionRows.BuildRow(UiText.ScreenLanguage, languageControl),
            Layout.Space(),
            Layout.Row(OptionRows.BuildVersion(static () => FpsView.Instance?.ShowFPS()), Layout.Space(), OptionRows.BuildCreditsButton()));
        return page.With(options);
    }
}
