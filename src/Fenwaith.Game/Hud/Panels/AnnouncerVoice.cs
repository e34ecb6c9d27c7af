namespace Fenwaith.Game;

/// <summary>One of the announcer's voices. It speaks only one announcement at a time.</summary>
public class AnnouncerVoice
{
    private Urgency _spokenUrgency; // the urgency of the announcement that is or was last spoken

    /// <summary>The name of this voice in the player's settings.</summary>
    public required string Voice { get; init; }
    public required Speaker VoiceSpeaker { get; init; }

    /// <summary>Plays signal sounds, which aren't spoken.</summary>
    public required Speaker SignalSpeaker { get; init; }

    public required IReadOnlyDictionary<Announcement, AnnouncementSounds> Groups { get; init; }

    /// <summary>Shows the texts of the announcements. Null in the menu, which has no message board.</summary>
    public ChatBoardManager? Board { get; init; }

    /// <summary>Colour of the texts on the message board, as eight hexadecimal digits.</summary>
    public string BoardTextColor { get; init; } = "FFFFFFFF";

    /// <param name="isVoiceOn">Whether the player wants to hear the announcer. Otherwise, only signals are played.</param>
    public void Play(Announcement announcement, bool isVoiceOn = true)
    {
        if (Groups.TryGetValue(announcement, out var sounds)) Play(sounds, isVoiceOn);
    }

    protected void Play(AnnouncementSounds sounds, bool isVoiceOn)
    {
        if (isVoiceOn)
        {
            if (sounds.TakeShortSound() is { } shortSound)
            {
                PlayOnce(shortSound, SignalSpeaker);
                return;
            }
            Speak(sounds);
            if (sounds.BoardText is { } text) Board?.AddText(text, BoardTextColor, hasSound: false);
        }
        PlayRandom(sounds.Signals, SignalSpeaker);
    }

    /// <summary>Drops an announcement that can't be spoken now, because it would be outdated later.</summary>
    private void Speak(AnnouncementSounds sounds)
    {
        if (sounds.WasPlayedRecently)
        {
            if (sounds.RepeatSignal is { } repeatSignal) PlayOnce(repeatSignal, SignalSpeaker);
            return;
        }
        if (VoiceSpeaker.IsPlaying && !CanInterrupt(sounds.Urgency)) return;
        VoiceSpeaker.Stop();
        _spokenUrgency = sounds.Urgency;
        sounds.MarkAsPlayed();
        PlayRandom(sounds.Recordings, VoiceSpeaker);
        PlayRandom(sounds.AccompanyingSounds, VoiceSpeaker); // at the same time as the recording
    }

    /// <summary>Whether an announcement can interrupt the one that is being spoken. Usual ones never do.</summary>
    private bool CanInterrupt(Urgency urgency) => urgency != Urgency.Usual && urgency >= _spokenUrgency;

    private static void PlayRandom(IReadOnlyList<string> soundPaths, Speaker speaker)
    {
        if (soundPaths.Count > 0) PlayOnce(soundPaths[Dice.NextInteger(0, soundPaths.Count)], speaker);
    }

    private static void PlayOnce(string soundPath, Speaker speaker) => speaker.PlayOnce(Library.Find<Sound>(soundPath));
}
