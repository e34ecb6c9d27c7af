namespace Fenwaith.Game;

/// <summary>All sounds of the announcer in one voice.</summary>
public sealed class AudioList
{
    private Urgency _currentUrgency;

    /// <summary>The name of this voice in the player's settings.</summary>
    public required string LanguageIndicator { get; init; }
    public required Speaker MainSource { get; init; }

    /// <summary>Plays sounds that aren't spoken.</summary>
    public required Speaker SignalSource { get; init; }
    public required IReadOnlyDictionary<Announcement, AudioGroup> Groups { get; init; }

    /// <summary>Colour of the announcer's text on the message board.</summary>
    public string BoardTextColor { get; init; } = "FFFFFFFF";

    public void Play(Announcement what)
    {
        if (Groups.TryGetValue(what, out var group)) PlayAudio(group);
    }

    public void PlayAudio(AudioGroup group)
    {
        if (UserSettings.Instance.IsVoiceMesagesEnabled)
        {
            if (group is { Alternative: { } substitute, FirstPlay: true })
            {
                if (group.PlayIterator < group.PlayAlternativeXTimes)
                {
                    group.PlayIterator++;
                    PlayOnce(substitute, SignalSource);
                    return;
                }
                group.PlayIterator = 0;
            }
            group.FirstPlay = true;
            PlayAnnouncement(group);
            if (group.BoardText is { } words)
                ChatBoardManager.Instance?.AddLocalInfoMessage(words, BoardTextColor, with_audio: false);
        }
        PlayRandom(group.Without_VOICE_OPTIONS, SignalSource);
    }

    /// <summary>
    /// Plays only one announcement at a time. Others are dropped instead of queued, because they would be outdated by the time they are
    /// played.
    /// </summary>
    private void PlayAnnouncement(AudioGroup group)
    {
        if (Clock.SinceStart - group.LastPlay < group.SecondsBetween)
        {
            if (group.Signal is { } signal) PlayOnce(signal, SignalSource);
            return;
        }
        if (MainSource.IsPlaying && (group.Urgency == Urgency.Usual || group.Urgency < _currentUrgency)) return;
        MainSource.Stop();
        _currentUrgency = group.Urgency;
        group.LastPlay = Clock.SinceStart;
        PlayRandom(group.Samples, MainSource);
        PlayRandom(group.SecondSamples, MainSource);
    }

    private static void PlayRandom(IReadOnlyList<string> clips, Speaker source)
    {
        if (clips.Count > 0) PlayOnce(clips[Dice.NextInteger(0, clips.Count)], source);
    }

    private static void PlayOnce(string clip, Speaker source) => source.PlayOnce(Library.Find<Sound>(clip));
}
