namespace Fenwaith.Game;

/// <summary>Reloads the menu, because labels get their language when a scene is created, and opens its side panel again.</summary>
internal static class LanguageReload
{
    private static string? _openPanelName; // empty if no side panel was open. Null if the menu isn't being reloaded

    static LanguageReload() => GameHost.GameStarting += static () => _openPanelName = null;

    public static bool IsUnderWay => _openPanelName != null;

    public static void Start()
    {
        // New players are still asked to choose a voice.
        var isNewPlayer = !UserSettings.Instance.HasChosenVoice;
        var openPanel = isNewPlayer ? null : MenuManager.Instance?.SidePanels.OpenPanel;
        _openPanelName = openPanel?.PanelName ?? "";
        Scenes.Load(Scenes.Name);
    }

    public static void Finish()
    {
        if (_openPanelName != null) MenuManager.Instance?.SidePanels.Toggle(_openPanelName);
        _openPanelName = null;
    }
}
