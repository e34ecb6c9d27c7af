using Fenwaith.Platform;

namespace Fenwaith.Tests;

/// <summary>A game in a real window, with a text field. It reports all input that it receives.</summary>
internal sealed class WindowGame : Component
{
    private static readonly string[] _buttons = ["LeftButton", "RightButton", "MiddleButton"];

    private readonly List<string> _input = [];
    private int _height;

    /// <summary>
    /// Opens the window and prints an empty line, or the reason if no window can be opened. Then runs a few frames for each line that it
    /// reads, and prints the input that the game received in them.
    /// </summary>
    public static void Play(string _)
    {
        using var game = OpenWindow();
        if (game == null) return;
        var player = new WindowGame();
        var entry = new TextEntry();
        entry.Submitted = () => player._input.Add($"sends {entry.Text}");
        Scenes.Root.Add(new Node("Player") { player });
        Scenes.Root.Add(new Node("Screen") { new ScreenLayer(), new Node("Field", size: new(300, 50)) { entry } });
        for (var place = ""; place != null; place = Console.ReadLine())
        {
            Controls.IsPointerCaptured = place == "battle";
            game.Advance(3 / 60.0);
            Console.WriteLine(string.Join(' ', player._input));
            player._input.Clear();
        }
    }

    private static GameHost? OpenWindow()
    {
        var window = new RaylibPlatform { WindowSize = (800, 600), HasNoFrameLimit = true, ShowError = Console.WriteLine };
        try { return GameHost.Start(new() { Platform = window }); }
        catch (NoWindowException exception)
        {
            Console.WriteLine(exception.Message);
            return null;
        }
    }

    public override void Frame()
    {
        foreach (var key in Enum.GetValues<Key>()) RecordInput($"{key}", Controls.WentDown(key), Controls.WentUp(key));
        for (var i = 0; i < _buttons.Length; i++) RecordInput(_buttons[i], Controls.PointerWentDown(i), Controls.PointerWentUp(i));
        if (Controls.IsPointerCaptured && Controls.Axis("Mouse X") != 0) _input.Add("turns");
        // The window is 4:3, and the screen is wider.
        if (_height != 0 && _height != Screen.Height) _input.Add(Screen.Height < _height ? "full" : "window");
        _height = Screen.Height;
    }

    private void RecordInput(string name, bool wentDown, bool wentUp)
    {
        if (wentDown) _input.Add($"+{name}");
        if (wentUp) _input.Add($"-{name}");
    }
}
