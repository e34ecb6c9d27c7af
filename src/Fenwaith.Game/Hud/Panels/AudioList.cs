namespace Fenwaith.Game;

/// <summary>All sounds of the announcer in one voice.</summary>
public sealed partial class AudioList
{
    private Urgency _currentUrgency;

    /// <summary>The name of this voice in the player's settings.</summary>
    public required string Voice { get; init; }
    public required Speaker VoiceSpeaker { get; init; }

    /// <summary>Plays signal sounds, which aren't spoken.</summary>
    public required Speaker SignalSpeaker { get; init; }
    public required IReadOnlyDictionary<Announcement, AudioGroup> Groups { get; init; }

    /// <summary>Shows the texts of the announcements. Null in the menu, which has no message board.</summary>
    public ChatBoardManager? Board { get; init; }

    /// <summary>Colour of the announcer's text on the message board.</summary>
    public string BoardTextColor { get; init; } = "FFFFFFFF";

    public void Play(Announcement announcement)
    {
        if (Groups.TryGetValue(announcement, out var group)) PlayAudio(group);
    }

    public void PlayAudio(AudioGroup group)
    {
        if (!UserSettings.Instance.IsVoiceMesagesEnabled) PlayRandom(group.Signals, SignalSpeaker);
        else if (group.TakeAlternative() is { } alternativeSound) PlayOnce(alternativeSound, SignalSpeaker);
        else
        {
            Speak(group);
            if (group.BoardText is { } text) Board?.AddText(text, BoardTextColor, with_audio: false);
            PlayRandom(group.Signals, SignalSpeaker);
        }
    }

    /// <summary>
    /// Plays only one announcement at a time. Others are dropped instead of queued, because they would be outdated by the time they are
    /// played.
    /// </summary>
    private void Speak(AudioGroup group)
    {
        if (group.WasPlayedRecently)
        {
            if (group.SignalSound is { } signalSound) PlayOnce(signalSound, SignalSpeaker);
            return;
        }
        if (VoiceSpeaker.IsPlaying && (group.Urgency == Urgency.Usual || group.Urgency < _currentUrgency)) return;
        VoiceSpeaker.Stop();
        _currentUrgency = group.Urgency;
        group.MarkAsPlayed();
        PlayRandom(group.Samples, VoiceSpeaker);
        PlayRandom(group.SecondSamples, VoiceSpeaker); // played at the same time as the first sound
    }

    private static void PlayRandom(IReadOnlyList<string> soundPaths, Speaker speaker)
    {
        if (soundPaths.Count > 0) PlayOnce(soundPaths[Dice.NextInteger(0, soundPaths.Count)], speaker);
    }

    private static void PlayOnce(string soundPath, Speaker speaker) => speaker.PlayOnce(Library.Find<Sound>(soundPath));
}
