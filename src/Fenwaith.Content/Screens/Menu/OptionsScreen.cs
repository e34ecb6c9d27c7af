namespace Fenwaith.Content;

/// <summary>The side panel with the options.</summary>
public static class OptionsScreen
{
    public static Node Build()
    {
        var options = new OptionsPanelController();
        var language = Choices.Choice(chosen: -1, options.OnChangeTranslation, Phrase.Untranslated("English"),
            Phrase.Untranslated("Русский"));
        var chosen = language.Get<SingleChoice>()!;
        options.RegisterRefresh(() => chosen.Show(OptionsList.Translation));
        var page = SidePage.Build(PanelState.OptionsPanelName, "OptionsPanelAnim", Words.Options, OptionsPanelController.OnClickBack,
            OptionRows.Build(options),
            OptionRows.Line(Words.ScreenLanguage, language),
            Kit.Space(),
            Kit.Row(OptionRows.Version(static () => FpsView.Instance?.ShowFPS()), Kit.Space(), OptionRows.Credits()));
        return page.With(options);
    }
}
