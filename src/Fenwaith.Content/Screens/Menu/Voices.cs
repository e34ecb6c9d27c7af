namespace Fenwaith.Content;

/// <summary>The voices of the announcer, named by language and speaker.</summary>
internal static class Voices
{
    private const float ButtonHeight = 56;

    /// <summary>
    /// A voice of the announcer. The name of the language is written in that language. The number is the voice's index in <see
    /// cref="OptionsList.Voices"/>.
    /// </summary>
    public readonly record struct Voice(string Language, Phrase Who, int Index)
    {
        public Phrase Name => new($"{Language}, {Who.English}", $"{Language}, {Who.Russian}", $"{Language} {Who.Name}");
    }

    public static readonly ImmutableArray<Voice> All =
    [
        new("English", Words.Man, 0),
        new("English", Words.Woman, 4),
        new("English", Words.Scotsman, 3),
        new("Русский", Words.Man, 1),
        new("Deutsch", Words.Woman, 2),
    ];

    /// <summary>A control for selecting a voice. It shows all voices side by side.</summary>
    public static Node Choice(OptionsList list)
    {
        var choice = new SingleChoice { Changed = place => list.OnChangeVoiceMessagesLanguage(All[place].Index) };
        var row = Kit.Row().Gap(2).Pad(4).Sunken().With(choice).Named("Voices");
        foreach (var voice in All)
        {
            var words = Frames.Text(voice.Language, Theme.Small, weight: FontWeight.SemiBold);
            var mark = Choices.Mark();
            var part = Kit.Column().Align(0).Gap(2).Size(1, ButtonHeight).Grow().Named(voice.Name.Name).And(
                Kit.Text(words),
                Kit.Text(voice.Who, Theme.Tiny, Theme.Soft, side: 0),
                mark);
            row.Add(choice.AddOption(part, words, mark));
            mark.SetSiblingIndex(0);
        }
        list.RegisterRefresh(() => choice.Show(All.ToList().FindIndex(static voice => voice.Index == OptionsList.Voice)));
        return row;
    }
}
