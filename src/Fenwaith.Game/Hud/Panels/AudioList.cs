namespace Fenwaith.Game;

/// <summary>The announcer's sounds in one voice. Plays only one spoken announcement at a time.</summary>
public sealed partial class AudioList
{
    private Urgency _spokenUrgency; // the urgency of the announcement that is or was last spoken

    /// <summary>The name of this voice in the player's settings.</summary>
    public required string Voice { get; init; }
    public required Speaker VoiceSpeaker { get; init; }

    /// <summary>Plays signal sounds, which aren't spoken.</summary>
    public required Speaker SignalSpeaker { get; init; }
    public required IReadOnlyDictionary<Announcement, AudioGroup> Groups { get; init; }

    /// <summary>Shows the texts of the announcements. Null in the menu, which has no message board.</summary>
    public ChatBoardManager? Board { get; init; }

    /// <summary>Colour of the texts on the message board, as eight hexadecimal digits.</summary>
    public string BoardTextColor { get; init; } = "FFFFFFFF";

    /// <param name="isVoiceOn">Whether the player wants to hear the announcer. Otherwise, only signals are played.</param>
    public void Play(Announcement announcement, bool isVoiceOn = true)
    {
        if (Groups.TryGetValue(announcement, out var group)) Play(group, isVoiceOn);
    }

    private void Play(AudioGroup group, bool isVoiceOn)
    {
        if (isVoiceOn)
        {
            if (group.TakeAlternative() is { } alternativeSound)
            {
                PlayOnce(alternativeSound, SignalSpeaker);
                return;
            }
            Speak(group);
            if (group.BoardText is { } text) Board?.AddText(text, BoardTextColor, hasSound: false);
        }
        PlayRandom(group.Signals, SignalSpeaker);
    }

    /// <summary>Announcements that can't be spoken now are dropped, because they would be outdated by the time they are played.</summary>
    private void Speak(AudioGroup group)
    {
        if (group.WasPlayedRecently)
        {
            if (group.SignalSound is { } signalSound) PlayOnce(signalSound, SignalSpeaker);
            return;
        }
        if (VoiceSpeaker.IsPlaying && !CanInterrupt(group.Urgency)) return;
        VoiceSpeaker.Stop();
        _spokenUrgency = group.Urgency;
        group.MarkAsPlayed();
        PlayRandom(group.Samples, VoiceSpeaker);
        PlayRandom(group.SecondSamples, VoiceSpeaker); // played at the same time as the first sound
    }

    private bool CanInterrupt(Urgency urgency) => urgency != Urgency.Usual && urgency >= _spokenUrgency;

    private static void PlayRandom(IReadOnlyList<string> soundPaths, Speaker speaker)
    {
        if (soundPaths.Count > 0) PlayOnce(soundPaths[Dice.NextInteger(0, soundPaths.Count)], speaker);
    }

    private static void PlayOnce(string soundPath, Speaker speaker) => speaker.PlayOnce(Library.Find<Sound>(soundPath));
}
