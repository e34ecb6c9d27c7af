namespace Fenwaith.Game;

/// <summary>Windows that the menu opens by itself, once for each player: the news, and the setup of the motion controller.</summary>
internal sealed class MenuPrompts(UserSettings profile, ServerSession session)
{
    /// <summary>Shows the news when the menu is ready for the first time, even if the player couldn't join the lobby room.</summary>
    public void ShowFirstNews()
    {
        if (session.HasReachedMenu || AccountPanelController.Instance is { IsShown: true }) return;
        session.HasReachedMenu = true;
        ShowUnreadNews();
    }

    public void ShowNewsAfterBattle()
    {
        if (session.HasReachedMenu) ShowUnreadNews(); // otherwise, ShowFirstNews does this
    }

    /// <summary>Shows unread news, unless another window is open. New players see none before their first battle.</summary>
    public void ShowUnreadNews()
    {
        if (profile.LastNewsDateHour >= AppConstant.NewsDateHour || profile.LifetimeTotals.CountBattles() == 0) return;
        if (GameWindow.IsAnyOpen || TeamPlay.HasReturnedFromTeamBattle) return;
        profile.LastNewsDateHour = AppConstant.NewsDateHour;
        GameWindow.News.Show();
    }

    /// <summary>Offers to set up the motion controller, but only once. Later, players can do this in the options.</summary>
    public void OfferControllerSetup()
    {
        if (profile.ControllerButtons.AreSetUp || GameWindow.IsAnyOpen) return;
        profile.ControllerButtons.AreSetUp = true;
        ShowControllerSetup();
    }

    public static void ShowControllerSetup() => MenuMessageWindow.Open()?.Controller.Offer();
}

/// <summary>Asks a new player to choose the announcer's voice. The menu opens afterwards.</summary>
public sealed class PanelSelectVoiceLanguageuUI : Component
{
    /// <param name="voiceIndex">Index into <see cref="AudioController.Voices"/>.</param>
    public void OnClickVoice(int voiceIndex)
    {
        var profile = UserSettings.Instance;
        profile.Options.VoiceLanguage = AudioController.Voices[voiceIndex];
        profile.HasChosenVoice = true;
        AudioController.Instance?.Play(Announcement.ThankYou);
        MenuManager.Instance?.Welcome.IsVoiceJustChosen = true;
        Fade.Hide(Node);
        OptionsPanelController.Instance?.Refresh();
        StartManager.Instance?.OpenMenu();
    }
}
