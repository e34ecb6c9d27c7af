namespace Fenwaith.Content;

/// <summary>The side panel with the options.</summary>
public static class OptionsScreen
{
    public static Node Build()
    {
        var options = new OptionsPanelController();
        var language = Choices.Choice(chosen: -1, options.OnChangeTranslation, Phrase.Same("English"), Phrase.Same("Русский"));
        var chosen = language.Get<OneOf>()!;
        options.Shows(() => chosen.Show(OptionsList.Translation));
        var credits = Buttons.Quiet(Words.Credits, WindowManager.ShowWindowCredits, height: Buttons.RowHeight);
        var page = SidePage.Build(PanelState.OptionsPanelName, "OptionsPanelAnim", Words.Options, OptionsPanelController.OnClickBack,
            OptionRows.Build(options),
            OptionRows.Line(Words.ScreenLanguage, language),
            Kit.Space(),
            Kit.Row(Version(), Kit.Space(), credits));
        return page.With(options);
    }

    /// <summary>A click on it shows how many frames a second there are.</summary>
    private static Node Version() =>
        Kit.Text(Words.Version.With(AppConstant.VersionCode), Theme.Small, Theme.Faint)
            .With(new Button { Clicked = static () => FpsView.Instance?.ShowFPS() }).Named("Version");
}
