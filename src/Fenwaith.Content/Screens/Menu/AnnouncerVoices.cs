namespace Fenwaith.Content;

/// <summary>The voices of the announcer, named by language and speaker.</summary>
internal static class AnnouncerVoices
{
    private const float ButtonHeight = 56;

    /// <summary>
    /// A voice of the announcer. The name of the language is written in that language. The number is the voice's index in <see
    /// cref="OptionsList.Voices"/>.
    /// </summary>
    public readonly record struct Voice(string Language, Phrase Speaker, int Index)
    {
        public Phrase Name => new($"{Language}, {Speaker.English}", $"{Language}, {Speaker.Russian}", $"{Language} {Speaker.Name}");
    }

    public static readonly ImmutableArray<Voice> All =
    [
        new("English", UiText.Man, 0),
        new("English", UiText.Woman, 4),
        new("English", UiText.Scotsman, 3),
        new("Русский", UiText.Man, 1),
        new("Deutsch", UiText.Woman, 2),
    ];

    /// <summary>A control for selecting a voice. It shows all voices side by side.</summary>
    public static Node BuildSelector(OptionsList options)
    {
        var selection = new SingleChoice { Changed = index => options.OnChangeVoiceMessagesLanguage(All[index].Index) };
        var row = Layout.Row().Gap(2).Pad(4).WithSunkenBackground().With(selection).Named("Voices");
        foreach (var voice in All)
        {
            var label = Frames.CreateLabel(voice.Language, Theme.SmallFontSize, weight: FontWeight.SemiBold);
            var selectionMark = InputControls.BuildSelectedBackground();
            var button = Layout.Column().Align(0).Gap(2).Size(1, ButtonHeight).Grow().Named(voice.Name.Name).WithChildren(
                Layout.Text(label),
                Layout.Text(voice.Speaker, Theme.TinyFontSize, Theme.MutedText, alignment: 0),
                selectionMark);
            row.Add(selection.AddOption(button, label, selectionMark));
            selectionMark.SetSiblingIndex(0);
        }
        options.RegisterRefresh(() => selection.Show(All.ToList().FindIndex(static voice => voice.Index == OptionsList.VoiceIndex)));
        return row;
    }
}
