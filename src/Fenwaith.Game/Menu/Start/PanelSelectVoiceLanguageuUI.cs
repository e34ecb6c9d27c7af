namespace Fenwaith.Game;

/// <summary>Asks a new player to choose the announcer's voice. The menu opens afterwards.</summary>
public sealed class PanelSelectVoiceLanguageuUI : Component
{
    /// <param name="voiceIndex">Index into <see cref="AudioController.Voices"/>.</param>
    public void OnClickVoice(int voiceIndex)
    {
        var profile = UserSettings.Instance;
        profile.VoiceLanguage = AudioController.Voices[voiceIndex];
        profile.HasChosenVoice = true;
        AudioController.Instance?.Play(Announcement.ThankYou);
        MenuManager.Instance?.Welcome.IsVoiceJustChosen = true;
        Fade.Hide(Node);
        OptionsPanelController.Instance?.Refresh();
        StartManager.Instance?.OpenMenu();
    }
}
