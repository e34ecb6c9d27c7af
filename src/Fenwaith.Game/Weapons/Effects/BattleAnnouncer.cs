namespace Fenwaith.Game;

/// <summary>Lets the announcer comment on the battle, unless the player has disabled voices.</summary>
public static class BattleAnnouncer
{
    public static void AnnounceStart()
    {
        if (UserSettings.Instance.Options.IsAnnouncerOn) AudioController.Instance?.PlayStart();
    }

    /// <summary>Announces an event. Does nothing before the battle has started.</summary>
    public static void Announce(Announcement announcement)
    {
        if (!UserSettings.Instance.Options.IsAnnouncerOn || GameManager.Instance is not { IsGameStarted: true }) return;
        AudioController.Instance?.Play(announcement);
    }
}
