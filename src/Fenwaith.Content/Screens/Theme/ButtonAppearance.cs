namespace Fenwaith.Content;

/// <summary>Shows whether a button is disabled, pressed, or under the pointer.</summary>
public sealed class ButtonAppearance : Component
{
    private const float PressSeconds = 0.08f, HoverSeconds = 0.12f;

    // How much the colours change while the pointer is over the button, or while it is pressed.
    private const float HoverLight = 0.12f, PrimaryHoverLight = 0.25f, PressShade = 0.16f;

    private const float PressDepth = 1.25f; // how far the contents of a pressed button sink, in pixels

    private static readonly ButtonColors _normalColors =
        new(Theme.RaisedSurface, Theme.RaisedSurface.Mix(Theme.PanelColor, 0.45f), Theme.TextColor);
    private static readonly ButtonColors _primaryColors = new(Theme.PrimaryColor, Theme.PrimaryBottomColor, Theme.PrimaryTextColor);

    // From 0 to 1. They change gradually while the pointer enters or presses the button.
    private float _hoverAmount, _pressAmount;
    private bool? _wasEnabled; // when the button was last drawn

    public required Button Button { get; init; }
    public required RoundedPanel Background { get; init; }
    public required Label Label { get; init; }
    public Icon? Icon { get; init; }
    public ButtonEmphasis Emphasis { get; init; }

    public override void OnCreated() => Show();

    public override void OnFrame()
    {
        var targetHoverAmount = Button.IsHovered && Button.IsEnabled ? 1f : 0;
        var targetPressAmount = Button.IsPressed ? 1f : 0;
        var isAnimating = _hoverAmount != targetHoverAmount || _pressAmount != targetPressAmount;
        if (!isAnimating && _wasEnabled == Button.IsEnabled) return;
        _hoverAmount = MoveTowards(_hoverAmount, targetHoverAmount, Clock.Delta / HoverSeconds);
        _pressAmount = MoveTowards(_pressAmount, targetPressAmount, Clock.Delta / PressSeconds);
        Show();
    }

    private static float MoveTowards(float current, float target, float maxChange) =>
        current + Math.Clamp(target - current, -maxChange, maxChange);

    /// <summary>Keeps the button in a fixed state, for a gallery that shows all states side by side.</summary>
    public void ShowFixedState(float hoverAmount, float pressAmount)
    {
        _hoverAmount = hoverAmount;
        _pressAmount = pressAmount;
        IsEnabled = false;
        Show();
    }

    private void Show()
    {
        _wasEnabled = Button.IsEnabled;
        if (Button.IsEnabled) ShowEnabled();
        else ShowDisabled();
        // moves only the contents of the button, so that the clickable area stays in place
        for (var i = 0; i < Node.ChildCount; i++) Node.Child(i).Area.VisualOffset = new(0, -PressDepth * _pressAmount);
    }

    private void ShowEnabled()
    {
        var primaryAmount = Emphasis switch
        {
            ButtonEmphasis.Primary => 1,
            ButtonEmphasis.PrimaryOnHover => _hoverAmount,
            _ => 0,
        };
        var hoverLight = Emphasis switch
        {
            ButtonEmphasis.Primary => PrimaryHoverLight,
            ButtonEmphasis.PrimaryOnHover => 0, // the button already turns to the primary colour
            _ => HoverLight,
        };
        var lightenAmount = _hoverAmount * hoverLight;
        var darkenAmount = _pressAmount * PressShade;
        var colors = _normalColors.Mix(_primaryColors, primaryAmount);
        Background.Color = colors.Top.Mix(Color.White, lightenAmount).Mix(Color.Black, darkenAmount);
        Background.BottomColor = colors.Bottom.Mix(Color.White, lightenAmount * 0.8f).Mix(Color.Black, darkenAmount);
        Background.BorderColor = Color.White.Fade(Emphasis == ButtonEmphasis.Primary ? 0.44f : 0.19f);
        Background.BorderBottomColor = Color.White.Fade(0.06f);
        Background.ShadowOpacity = 0.3f * (1 - _pressAmount);
        SetTextColor(colors.Text);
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

    private readonly record struct ButtonColors(Color Top, Color Bottom, Color Text)
    {
        public ButtonColors Mix(ButtonColors other, float amount) =>
            new(Top.Mix(other.Top, amount), Bottom.Mix(other.Bottom, amount), Text.Mix(other.Text, amount));
    }
}

/// <summary>How much a button stands out.</summary>
public enum ButtonEmphasis
{
    Normal,
    Primary,

    /// <summary>Primary only while the pointer is over it, for pages with many equal buttons.</summary>
    PrimaryOnHover,
}
