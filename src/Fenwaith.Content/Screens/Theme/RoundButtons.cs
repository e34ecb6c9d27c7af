namespace Fenwaith.Content;

/// <summary>The round buttons of the battle HUD. The methods for a "round button" need a node from <see cref="Build"/>.</summary>
public static class RoundButtons
{
    private const float RingWidth = 5, RingMargin = 1.5f;
    private const float IconMargin = 0.51f; // as a fraction of the button's radius

    /// <summary>A round button of the battle HUD. The ring along its edge can fill during a cooldown, see <see cref="GetRing"/>.</summary>
    public static Node Build(string name, float radius, VectorIcon icon, Color ringColor, string keyName)
    {
        var button = new Button();
        var background = new RoundedPanel { Color = ((Color)0x1C2536).Fade(0.78f), Radius = radius, ShadowBlur = 10, ShadowOpacity = 0.4f };
        return new Node(name, size: new(radius * 2))
        {
            background,
            button,
            new PressHighlight { Button = button, Background = background },
            BuildRingTrack(),
            new Node("Ring") { new Arc { Width = RingWidth, Color = ringColor } }.Fill(RingMargin),
            new Node("Sign") { new Icon { Shape = icon, Color = Theme.TextColor } }.Fill(radius * IconMargin),
        }.WithKeyCap(keyName);
    }

    /// <summary>Sets what happens while a button is held down, and when it is released.</summary>
    public static Node WhenPressed(this Node roundButton, Action onPressed, Action? onReleased = null)
    {
        var button = roundButton.Get<Button>()!;
        button.Pressed = onPressed;
        button.Released = onReleased;
        return roundButton;
    }

    public static Arc GetRing(this Node roundButton) => roundButton.Find("Ring")!.Get<Arc>()!;
    public static Icon GetIcon(this Node roundButton) => roundButton.Find("Sign")!.Get<Icon>()!;

    /// <summary>The faint ring along the edge of a round button. The coloured ring is drawn over it.</summary>
    public static Node BuildRingTrack() =>
        new Node("Track") { new Arc { Width = RingWidth, Color = Color.White.Fade(0.12f) } }.Fill(RingMargin);
}

/// <summary>Lights up a button while it is pressed, so that a player in combat notices it.</summary>
internal sealed class PressHighlight : Component
{
    private const float FadeSeconds = 0.25f, MaxBrightness = 0.45f;

    public required Button Button { get; init; }
    public required RoundedPanel Background { get; init; }

    private Color _normalColor;
    private float _highlight;

    public override void OnCreated() => _normalColor = Background.Color;

    public override void OnFrame()
    {
        var highlight = Button.IsPressed ? 1 : Math.Max(_highlight - Clock.Delta / FadeSeconds, 0);
        if (highlight == _highlight) return;
        _highlight = highlight;
        Background.Color = _normalColor.Mix(Color.White, MaxBrightness * highlight);
    }
}
