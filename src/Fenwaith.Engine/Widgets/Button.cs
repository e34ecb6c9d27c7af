namespace Fenwaith.Engine;

/// <summary>
/// An area that can be pressed. Without an image on its node it is invisible; if that image is disabled, so is the button.
/// </summary>
public sealed class Button : Widget
{
    /// <summary>Played on each click of any button.</summary>
    public static Sound? ClickSound { get; set; }

    /// <summary>
    /// Released follows every Pressed, wherever the pointer goes up. Clicked only follows if it goes up over the same button and hasn't
    /// dragged anything.
    /// </summary>
    public Action? Pressed { get; set; }
    public Action? Released { get; set; }
    public Action? Clicked { get; set; }

    /// <summary>Returns true while the button has nothing to do. Presses are ignored then, see <see cref="PressFilter"/>.</summary>
    public Func<bool>? IsIdle { get; set; }

    /// <summary>The pointer has moved over the button or over a widget below its node.</summary>
    public Action? PointerEntered { get; set; }
    public Action? PointerLeft { get; set; }

    /// <summary>
    /// The key that presses the button. If several live buttons have that key, only the topmost one is pressed, and nothing else gets the
    /// key: Escape closes the topmost window, Enter presses its main button.
    /// </summary>
    public Key Key { get; set; }

    public bool IsHovered { get; internal set; }
    public bool IsPressed { get; internal set; }

    internal bool CanBePressed => IsLive && Node.Get<Image>() is not { IsEnabled: false };
}
