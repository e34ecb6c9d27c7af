namespace Fenwaith.Content;

/// <summary>The plain windows over a battle.</summary>
public static class BattleWindows
{
    /// <summary>Over the battle's own screen.</summary>
    private const int Order = 50;

    [Resource("DynaUI/Windows/Options")]
    internal static Node Options()
    {
        var sound = Frames.Text("", Theme.Body, weight: FontWeight.SemiBold);
        var options = new PanelOptionsuUI { SoundLabel = sound };
        var switchButton = Buttons.Quiet("", new(0, -18, 0), options.OnClickSound, _wide);
        switchButton.Name = "Sound";
        switchButton.Add(new Node("State", size: _wide) { sound });
        return Window("Options", "Pause", 330, options, Buttons.Main("Resume", new(0, 52, 0), options.OnClickResume, _wide), switchButton, Buttons.Quiet("Quit", new(0, -88, 0), options.OnClickQuit, _wide));
    }

    [Resource("DynaUI/Windows/WindowGameReconnect")]
    internal static Node Reconnect()
    {
        var message = Frames.Text("The connection is lost. Looking for the way back ...", Theme.Body);
        var window = new WindowGameReconnect { Message = message };
        return Window("WindowGameReconnect", "No connection", 260, window, Line(message), Buttons.Quiet("Quit", new(0, -60, 0), window.OnClickQuit));
    }

    [Resource("DynaUI/Windows/WindowOnDisconnect")]
    internal static Node Disconnect()
    {
        var window = new WindowOnDisconnect();
        return Window("WindowOnDisconnect", "No connection", 260, window, Line(Frames.Text("The connection to the battle is lost.", Theme.Body)), Buttons.Main("Go on", new(0, -60, 0), window.OnClickGoOn));
    }

    private static readonly Vector2 _wide = new(260, 55);

    private static Node Line(Label text) => new("Message", at: new(0, 20, 0), size: new(520, 40)) { text };

    private static Node Window(string name, string title, float height, Component controller, params ReadOnlySpan<Node> parts)
    {
        var frame = new Node("Frame", size: new(height > 300 ? 400 : 580, height)) { Frames.Window(), new Node("Title", at: new(0, height / 2 - 42, 0), size: new(400, 50)) { Frames.Text(title, Theme.Title, weight: FontWeight.Bold) } };
        foreach (var part in parts) frame.Add(part);
        return new(name) { new ScreenLayer { Order = Order, KeepsKeys = true }, controller, Frames.Stretched("Scrim", new Plate { Radius = 0, Color = Theme.Scrim, Blocks = true }), frame };
    }
}
