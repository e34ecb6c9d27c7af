using Fenwaith.Platform;

namespace Fenwaith.Tests;

/// <summary>A game in a real window, with a text field. It reports all input that it receives.</summary>
internal sealed class WindowGame : Component
{
    private static readonly string[] _buttonNames = ["LeftButton", "RightButton", "MiddleButton"];

    private readonly List<string> _receivedInput = [];
    private int _lastHeight;

    /// <summary>
    /// Opens the window and prints an empty line, or the reason if no window can be opened. Then runs a few frames for each line that it
    /// reads, and prints the input that the game received in them.
    /// </summary>
    public static void RunGame(string _)
    {
        using var game = OpenWindow();
        if (game == null) return;
        var player = new WindowGame();
        var textEntry = new TextEntry();
        textEntry.Submitted = () => player._receivedInput.Add($"sends {textEntry.Text}");
        Scenes.Root.Add(new Node("Player") { player });
        Scenes.Root.Add(new Node("Screen") { new ScreenLayer(), new Node("Field", size: new(300, 50)) { textEntry } });
        for (var sceneName = ""; sceneName != null; sceneName = Console.ReadLine())
        {
            Controls.IsPointerCaptured = sceneName == "battle";
            game.Advance(3 / 60.0);
            Console.WriteLine(string.Join(' ', player._receivedInput));
            player._receivedInput.Clear();
        }
    }

    private static GameHost? OpenWindow()
    {
        var platform = new RaylibPlatform { WindowSize = (800, 600), IsUnattended = true, ShowError = Console.WriteLine };
        try { return GameHost.Start(new() { Platform = platform }); }
        catch (NoWindowException exception)
        {
            Console.WriteLine(exception.Message);
            return null;
        }
    }

    public override void OnFrame()
    {
        foreach (var key in Enum.GetValues<Key>()) RecordInput($"{key}", Controls.WentDown(key), Controls.WentUp(key));
        for (var i = 0; i < _buttonNames.Length; i++) RecordInput(_buttonNames[i], Controls.PointerWentDown(i), Controls.PointerWentUp(i));
        if (Controls.IsPointerCaptured && Controls.GetAxis("Mouse X") != 0) _receivedInput.Add("turns");
        // Screen.Height depends on the aspect ratio. It is smaller in full-screen mode, because the screen is wider than the 4:3 window.
        if (_lastHeight != 0 && _lastHeight != Screen.Height) _receivedInput.Add(Screen.Height < _lastHeight ? "full" : "window");
        _lastHeight = Screen.Height;
    }

    private void RecordInput(string name, bool isPressed, bool isReleased)
    {
        if (isPressed) _receivedInput.Add($"+{name}");
        if (isReleased) _receivedInput.Add($"-{name}");
    }
}
