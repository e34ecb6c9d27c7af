namespace Fenwaith.Game;

/// <summary>The announcer in one language.</summary>
public sealed class AudioList
{
    /// <summary>As the player's settings name it.</summary>
    public required string LanguageIndicator { get; init; }
    public required Speaker MainSource { get; init; }
    public required IReadOnlyDictionary<Announcement, AudioGroup> Groups { get; init; }

    /// <summary>Colour of the words on the board.</summary>
    public string WordsColor { get; init; } = "FFFFFFFF";

    public void PlayAudio(AudioGroup group)
    {
        if (UserSettings.Instance.IsVoiceMesagesEnabled)
        {
            if (group is { Alternative: { } substitute, FirstPlay: true })
            {
                if (group.PlayIterator < group.PlayAlternativeXTimes)
                {
                    group.PlayIterator++;
                    PlayOnce(substitute);
                    return;
                }
                group.PlayIterator = 0;
            }
            group.FirstPlay = true;
            PlayAny(group.Samples);
            PlayAny(group.SecondSamples);
            if (group.Words is { } words) ChatBoardManager.Instance?.AddLocalInfoMessage(words, WordsColor, with_audio: false);
        }
        PlayAny(group.Without_VOICE_OPTIONS);
    }

    private void PlayAny(IReadOnlyList<string> clips)
    {
        if (clips.Count > 0) PlayOnce(clips[Dice.Whole(0, clips.Count)]);
    }

    private void PlayOnce(string clip) => MainSource.PlayOnce(Library.Find<Sound>(clip));
}
