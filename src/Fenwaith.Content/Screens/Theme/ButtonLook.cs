namespace Fenwaith.Content;

/// <summary>Shows whether a button is disabled, pressed, or under the pointer.</summary>
public sealed class ButtonLook : Component
{
    private const float PressSeconds = 0.08f, HoverSeconds = 0.12f;

    public required Button Button { get; init; }
    public required RoundBox Plate { get; init; }
    public required Label Label { get; init; }
    public Icon? Icon { get; init; }
    public bool IsPrimary { get; init; }

    /// <summary>
    /// Whether the button looks like a primary button while the pointer is over it, for pages with many buttons of equal importance.
    /// </summary>
    public bool IsMainOnHover { get; init; }

    private float _hoverAmount, _pressAmount;
    private bool? _wasEnabled;

    public override void Created() => Show();

    public override void Frame()
    {
        var pointed = Button.IsHovered && Button.IsEnabled ? 1f : 0;
        var pressed = Button.IsPressed ? 1f : 0;
        if (_hoverAmount == pointed && _pressAmount == pressed && _wasEnabled == Button.IsEnabled) return;
        _hoverAmount = MoveTowards(_hoverAmount, pointed, Clock.Delta / HoverSeconds);
        _pressAmount = MoveTowards(_pressAmount, pressed, Clock.Delta / PressSeconds);
        Show();
    }

    /// <summary>Keeps the button in a fixed state, for a gallery that shows all states side by side.</summary>
    public void ShowAs(float pointed, float pressed)
    {
        _hoverAmount = pointed;
        _pressAmount = pressed;
        IsEnabled = false;
        Show();
    }

    private static float MoveTowards(float from, float to, float step) =>
        from + Math.Clamp(to - from, -step, step);

    private void Show()
    {
        _wasEnabled = Button.IsEnabled;
        if (Button.IsEnabled) ShowEnabled();
        else ShowDisabled();
        // the clickable area doesn't move
        for (var i = 0; i < Node.ChildCount; i++) Node.Child(i).Area.Shift = new(0, -1.25f * _pressAmount);
    }

    private void ShowEnabled()
    {
        var main = IsMainOnHover ? _hoverAmount : 0;
        if (IsPrimary) main = 1;
        var lighter = IsMainOnHover ? 0 : _hoverAmount * (IsPrimary ? 0.25f : 0.12f);
        var darker = _pressAmount * 0.16f;
        var top = Theme.Raised.Mix(Theme.Action, main);
        var bottom = Theme.Raised.Mix(Theme.Panel, 0.45f).Mix(Theme.ActionBottom, main);
        Plate.Color = top.Mix(Color.White, lighter).Mix(Color.Black, darker);
        Plate.Bottom = bottom.Mix(Color.White, lighter * 0.8f).Mix(Color.Black, darker);
        Plate.BorderColor = Color.White.Fade(IsPrimary ? 0.44f : 0.19f);
        Plate.LineBottom = Color.White.Fade(0.06f);
        Plate.ShadowOpacity = 0.3f * (1 - _pressAmount);
        SetTextColor(Theme.Text.Mix(Theme.OnAction, main));
    }

    private void ShowDisabled()
    {
        Plate.Color = Theme.Raised.Fade(0.5f);
        Plate.Bottom = Theme.Raised.Fade(0.5f);
        Plate.BorderColor = Color.White.Fade(0.1f);
        Plate.LineBottom = Color.White.Fade(0.03f);
        Plate.ShadowOpacity = 0;
        SetTextColor(Theme.Faint);
    }

    private void SetTextColor(Color ink)
    {
        Label.Color = ink;
        Icon?.Color = ink;
    }
}
