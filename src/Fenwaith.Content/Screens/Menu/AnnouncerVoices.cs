namespace Fenwaith.Content;

/// <summary>The voices of the announcer, named by language and speaker.</summary>
internal static class AnnouncerVoices
{
    private const float ButtonHeight = 56;

    /// <summary>A voice of the announcer. It is described in its own language, for those who speak it.</summary>
    /// <param name="Index">The voice's index in <see cref="AudioController.Voices"/>.</param>
    public readonly record struct Voice(string Language, string Speaker, int Index)
    {
        public Phrase Name => Phrase.FromText($"{Language}, {Speaker}");
    }

    public static readonly ImmutableArray<Voice> All =
    [
        new("English", "male", 0),
        new("English", "female", 4),
        new("English", "Scottish", 3),
        new("Русский", "мужской", 1),
        new("Deutsch", "weiblich", 2),
    ];

    /// <summary>A control for selecting a voice. It shows all voices side by side.</summary>
    public static Node BuildSelector(OptionsList options)
    {
        var selection = new SingleChoice { Changed = index => options.SelectVoice(All[index].Index) };
        var row = Layout.Row().Gap(2).Pad(4).WithSunkenBackground().With(selection).Named("Voices");
        foreach (var voice in All)
        {
            var label = Labels.CreateLabel(voice.Language, Theme.SmallFontSize, weight: FontWeight.SemiBold);
            var selectionMark = InputControls.BuildSelectedBackground();
            var button = Layout.Column().Align(Alignment.Centre).Gap(2).Size(1, ButtonHeight).Grow().Named(voice.Name.Name).WithChildren(
                Layout.Text(label),
                Layout.Text(Phrase.FromText(voice.Speaker), Theme.TinyFontSize, Theme.MutedText, alignment: Alignment.Centre),
                selectionMark);
            row.Add(selection.AddOption(button, label, selectionMark));
            selectionMark.MoveToBack();
        }
        options.RegisterRefresh(() => selection.Show(All.ToList().FindIndex(static voice => voice.Index == OptionsList.VoiceIndex)));
        return row;
    }
}
