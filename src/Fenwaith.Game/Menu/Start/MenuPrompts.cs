namespace Fenwaith.Game;

/// <summary>Windows that the menu opens by itself, once for each player: the news, and the setup of the motion controller.</summary>
internal sealed class MenuPrompts(UserSettings settings)
{
    /// <summary>Shows unread news, unless another window is open. New players see none before their first battle.</summary>
    public void ShowUnreadNews()
    {
        if (settings.LastNewsDateHour >= AppConstant.NewsDateHour || settings.LifetimeTotals.CountBattles() == 0) return;
        if (GameWindow.IsAnyOpen || TeamPlay.BackFromTeamGame) return;
        settings.LastNewsDateHour = AppConstant.NewsDateHour;
        GameWindow.News.Show();
    }

    /// <summary>Offers to set up the motion controller, but only once. Later, players can do this in the options.</summary>
    public void OfferControllerSetup()
    {
        if (settings.ControllerButtons.AreSetUp || GameWindow.IsAnyOpen) return;
        settings.ControllerButtons.AreSetUp = true;
        ShowControllerSetup();
    }

    public static void ShowControllerSetup() => WindowManager.ShowWindowSystemMessage()?.SetLabelSetupBlaster();
}

/// <summary>Asks a new player to choose the announcer's voice. The menu opens afterwards.</summary>
public sealed class PanelSelectVoiceLanguageuUI : Component
{
    /// <param name="voiceIndex">Index into <see cref="AudioController.Voices"/>.</param>
    public void OnClickVoice(int voiceIndex)
    {
        var settings = UserSettings.Instance;
        settings.VoiceLanguage = AudioController.Voices[voiceIndex];
        settings.HasChosenVoice = true;
        AudioController.Instance?.Play(Announcement.ThankYou);
        MenuManager.Instance?.Welcome.IsVoiceJustChosen = true;
        Fade.Hide(Node);
        OptionsPanelController.Instance?.Refresh();
        StartManager.Instance?.OpenMenu();
    }
}
