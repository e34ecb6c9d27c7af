namespace Fenwaith.Game;

/// <summary>The menu's own sounds. Outside the menu, they aren't played.</summary>
public static class MenuSounds
{
    public static void PlayError() => Play("Audio/DynaUI/negative");
    public static void PlayPurchase() => Play("Audio/DynaUI/cash_reg");

    public static void PlaySignal() => Play("SOUNDS/SignalNote");

    private static void Play(string path)
    {
        if (MenuManager.Instance is { } menu && Library.Find<Sound>(path) is { } sound) menu.Sound.PlayOnce(sound);
    }
}

/// <summary>The announcer's welcome. It plays once per session, and not after a battle.</summary>
public sealed class WelcomeAnnouncement
{
    private const double ShortDelaySeconds = 1, LongDelaySeconds = 2;

    public bool IsPending { get; set; } = true;

    /// <summary>Whether the player has just chosen the announcer's voice. The announcer is then still speaking.</summary>
    public bool IsVoiceJustChosen { get; set; }

    public double DelaySeconds => IsVoiceJustChosen ? LongDelaySeconds : ShortDelaySeconds;

    public void Play()
    {
        if (IsPending) AudioController.Instance?.Play(Announcement.Welcome);
        IsPending = false;
    }
}
