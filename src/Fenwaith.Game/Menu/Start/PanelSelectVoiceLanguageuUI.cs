namespace Fenwaith.Game;

/// <summary>Asks a new player to choose the announcer's voice. The menu opens afterwards.</summary>
public sealed class PanelSelectVoiceLanguageuUI : Component
{
    /// <param name="voiceIndex">Index into <see cref="AudioController.Voices"/>.</param>
    public void OnClickVoice(int voiceIndex)
    {
        var settings = UserSettings.Instance;
        settings.Language = AudioController.Voices[voiceIndex];
        settings.IsSelectVoiceLanguage = true;
        AudioController.Instance?.Play(Announcement.ThankYou);
        MenuManager.Instance?.Welcome.IsVoiceJustChosen = true;
        Fade.Hide(Node);
        OptionsPanelController.Instance?.Refresh();
        StartManager.Instance?.OpenMenu();
    }
}
