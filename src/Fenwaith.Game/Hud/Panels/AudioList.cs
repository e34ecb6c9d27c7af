namespace Fenwaith.Game;

/// <summary>All sounds of the announcer in one voice.</summary>
public sealed class AudioList
{
    private Urgency _currentUrgency;

    /// <summary>The name of this voice in the player's settings.</summary>
    public required string LanguageIndicator { get; init; }
    public required Speaker MainSource { get; init; }

    /// <summary>Plays signal sounds, which aren't spoken.</summary>
    public required Speaker SignalSpeaker { get; init; }
    public required IReadOnlyDictionary<Announcement, AudioGroup> Groups { get; init; }

    /// <summary>Colour of the announcer's text on the message board.</summary>
    public string BoardTextColor { get; init; } = "FFFFFFFF";

    public void Play(Announcement announcement)
    {
        if (Groups.TryGetValue(announcement, out var group)) PlayAudio(group);
    }

    public void PlayAudio(AudioGroup group)
    {
        if (UserSettings.Instance.IsVoiceMesagesEnabled)
        {
            if (group.TakeAlternative() is { } alternativeSound)
            {
                PlayOnce(alternativeSound, SignalSpeaker);
                return;
            }
            Announce(group);
            if (group.BoardText is { } boardText)
                ChatBoardManager.Instance?.AddLocalInfoMessage(boardText, BoardTextColor, with_audio: false);
        }
        PlayRandom(group.Without_VOICE_OPTIONS, SignalSpeaker);
    }

    /// <summary>
    /// Plays only one announcement at a time. Others are dropped instead of queued, because they would be outdated by the time they are
    /// played.
    /// </summary>
    private void Announce(AudioGroup group)
    {
        if (group.WasPlayedRecently)
        {
            if (group.SignalSound is { } signalSound) PlayOnce(signalSound, SignalSpeaker);
            return;
        }
        if (MainSource.IsPlaying && (group.Urgency == Urgency.Usual || group.Urgency < _currentUrgency)) return;
        MainSource.Stop();
        _currentUrgency = group.Urgency;
        group.MarkAsPlayed();
        PlayRandom(group.Samples, MainSource);
        PlayRandom(group.SecondSamples, MainSource);
    }

    private static void PlayRandom(IReadOnlyList<string> soundPaths, Speaker speaker)
    {
        if (soundPaths.Count > 0) PlayOnce(soundPaths[Dice.NextInteger(0, soundPaths.Count)], speaker);
    }

    private static void PlayOnce(string soundPath, Speaker speaker) => speaker.PlayOnce(Library.Find<Sound>(soundPath));
}
