namespace Fenwaith.Content;

/// <summary>Shows whether a button is disabled, pressed, or under the pointer.</summary>
public sealed class ButtonAppearance : Component
{
    private const float PressSeconds = 0.08f, HoverSeconds = 0.12f;

    public required Button Button { get; init; }
    public required RoundedPanel Background { get; init; }
    public required Label Label { get; init; }
    public Icon? Icon { get; init; }
    public bool IsPrimary { get; init; }

    /// <summary>
    /// Whether the button looks like a primary button while the pointer is over it, for pages with many buttons of equal importance.
    /// </summary>
    public bool IsPrimaryOnHover { get; init; }

    private float _hoverAmount, _pressAmount;
    private bool? _wasEnabled;

    public override void OnCreated() => Show();

    public override void OnFrame()
    {
        var targetHoverAmount = Button.IsHovered && Button.IsEnabled ? 1f : 0;
        var targetPressAmount = Button.IsPressed ? 1f : 0;
        if (_hoverAmount == targetHoverAmount && _pressAmount == targetPressAmount && _wasEnabled == Button.IsEnabled) return;
        _hoverAmount = MoveTowards(_hoverAmount, targetHoverAmount, Clock.Delta / HoverSeconds);
        _pressAmount = MoveTowards(_pressAmount, targetPressAmount, Clock.Delta / PressSeconds);
        Show();
    }

    /// <summary>Keeps the button in a fixed state, for a gallery that shows all states side by side.</summary>
    public void ShowFixedState(float hoverAmount, float pressAmount)
    {
        _hoverAmount = hoverAmount;
        _pressAmount = pressAmount;
        IsEnabled = false;
        Show();
    }

    private static float MoveTowards(float current, float target, float maxChange) =>
        current + Math.Clamp(target - current, -maxChange, maxChange);

    private void Show()
    {
        _wasEnabled = Button.IsEnabled;
        if (Button.IsEnabled) ShowEnabled();
        else ShowDisabled();
        // moves only the contents of the button, so that the clickable area stays in place
        for (var i = 0; i < Node.ChildCount; i++) Node.Child(i).Area.LayoutOffset = new(0, -1.25f * _pressAmount);
    }

    private void ShowEnabled()
    {
        var primaryAmount = IsPrimaryOnHover ? _hoverAmount : 0;
        if (IsPrimary) primaryAmount = 1;
        var lightenAmount = IsPrimaryOnHover ? 0 : _hoverAmount * (IsPrimary ? 0.25f : 0.12f);
        var darkenAmount = _pressAmount * 0.16f;
        var topColor = Theme.RaisedSurface.Mix(Theme.PrimaryColor, primaryAmount);
        var bottomColor = Theme.RaisedSurface.Mix(Theme.PanelColor, 0.45f).Mix(Theme.PrimaryBottomColor, primaryAmount);
        Background.Color = topColor.Mix(Color.White, lightenAmount).Mix(Color.Black, darkenAmount);
        Background.BottomColor = bottomColor.Mix(Color.White, lightenAmount * 0.8f).Mix(Color.Black, darkenAmount);
        Background.BorderColor = Color.White.Fade(IsPrimary ? 0.44f : 0.19f);
        Background.BorderBottomColor = Color.White.Fade(0.06f);
        Background.ShadowOpacity = 0.3f * (1 - _pressAmount);
        SetTextColor(Theme.TextColor.Mix(Theme.PrimaryTextColor, primaryAmount));
    }

    private void ShowDisabled()
    {
        Background.Color = Theme.RaisedSurface.Fade(0.5f);
        Background.BottomColor = Theme.RaisedSurface.Fade(0.5f);
        Background.BorderColor = Color.White.Fade(0.1f);
        Background.BorderBottomColor = Color.White.Fade(0.03f);
        Background.ShadowOpacity = 0;
        SetTextColor(Theme.FaintText);
    }

    private void SetTextColor(Color color)
    {
        Label.Color = color;
        Icon?.Color = color;
    }
}
