using Fenwaith.Platform;

namespace Fenwaith.Tests;

/// <summary>A game in a real window, with a text field. It reports the input that it has received.</summary>
internal sealed class WindowGame : Component
{
    private static readonly string[] _buttons = ["LeftButton", "RightButton", "MiddleButton"];

    private readonly List<string> _input = [];
    private int _height;

    /// <summary>
    /// First prints the reason if there is no window, or an empty line. After that, runs a few frames for each line of input.
    /// </summary>
    public static void Play(string _)
    {
        using var game = Open();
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

    private static GameHost? Open()
    {
        var window = new RaylibPlatform { WindowSize = (800, 600), HasNoFrameLimit = true, ShowError = Console.WriteLine };
        try { return GameHost.Start(new() { Platform = window }); }
        catch (NoWindowException reason)
        {
            Console.WriteLine(reason.Message);
            return null;
        }
    }

    public override void Frame()
    {
        foreach (var key in Enum.GetValues<Key>()) RecordInput($"{key}", Controls.WentDown(key), Controls.WentUp(key));
        for (var i = 0; i < _buttons.Length; i++) RecordInput(_buttons[i], Controls.PointerWentDown(i), Controls.PointerWentUp(i));
        if (Controls.IsPointerCaptured && Controls.Axis("Mouse X") != 0) _input.Add("turns");
        if (_height != 0 && _height != Screen.Height) _input.Add(Screen.Height < _height ? "full" : "window"); // only the window is 4:3
        _height = Screen.Height;
    }

    private void RecordInput(string name, bool wentDown, bool wentUp)
    {
        if (wentDown) _input.Add($"+{name}");
        if (wentUp) _input.Add($"-{name}");
    }
}
