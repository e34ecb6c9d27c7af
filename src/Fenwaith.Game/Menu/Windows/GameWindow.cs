namespace Fenwaith.Game;

/// <summary>One of the game's windows. It is created the first time it is shown in a scene.</summary>
public sealed class GameWindow
{
    private const string TemplateFolder = "DynaUI/Windows/";

    private static readonly List<GameWindow> _all = [];

    public static readonly GameWindow
        ArrangeControls = new("ArrangeControls"),
        BanConfirmation = new("ReallyBanWindow"),
        BattleMenu = new("WindowGameMenu"),
        Connecting = new("WindowConnecting"),
        ConnectionLost = new("WindowOnDisconnect"),
        ControllerKeys = new("BlasterSetControls"),
        Credits = new("WindowCredits"),
        DeveloperMessage = new("WindowBackendMessage"),
        ExitConfirmation = new("WindowConfirmExitApp"),
        Licenses = new("WindowLicenses"),
        Message = new("WindowSystemMessage"),
        News = new("WindowNews"),
        NoNetwork = new("WindowTurnOnNet"),
        Options = new("Options"),
        Purchase = new("PanelItemsPurchased"),
        QuitConfirmation = new("WindowConfirmQuitGame"),
        Reconnecting = new("WindowGameReconnect"),
        SignIn = new("PanelLogin"),
        TutorialEnd = new("WindowTutorialEnd"),
        VoiceSelection = new("WindowVoiceOverLngSel");

    private readonly string _templateName;
    private Node? _node; // null before the window is first shown; destroyed together with its scene

    static GameWindow() => GameHost.GameStarting += static () => _all.ForEach(static window => window._node = null);

    private GameWindow(string templateName)
    {
        _templateName = templateName;
        _all.Add(this);
    }

    public static bool IsAnyOpen => _all.Exists(static window => window.LiveNode is { } node && Fade.IsShown(node));

    private Node? LiveNode => _node.OrNull(); // null unless the window exists in the current scene

    /// <summary>Closes all windows that players can open during a battle.</summary>
    public static void HidePlayerWindows()
    {
        GameWindow[] windows = [BattleMenu, Options, Credits, Licenses, ArrangeControls, ControllerKeys, QuitConfirmation];
        foreach (var window in windows) window.Hide();
    }

    public void Show()
    {
        Log.Info(_templateName);
        SystemUtils.UnlockCursor();
        _node = LiveNode ?? Create();
        if (_node != null) Fade.Show(_node);
    }

    public T? Show<T>() where T : Component
    {
        Show();
        return _node?.Get<T>();
    }

    public void Hide()
    {
        if (LiveNode is { } node) Fade.Hide(node);
    }

    private Node? Create()
    {
        if (Library.Find<Template>(TemplateFolder + _templateName) is { } template) return template.Instantiate();
        Log.Error($"There is no window \"{TemplateFolder}{_templateName}\".");
        return null;
    }
}
