namespace Fenwaith.Engine;

/// <summary>An area to press. Without an image it is a bare tap area; one whose image is switched off can't be tapped.</summary>
public sealed class Button : Widget
{
    /// <summary>Heard with each click on any button.</summary>
    public static Sound? ClickSound { get; set; }

    /// <summary>
    /// Released follows every Pressed, wherever the pointer goes up; Clicked only above the same button and not after a drag.
    /// </summary>
    public Action? Pressed { get; set; }
    public Action? Released { get; set; }
    public Action? Clicked { get; set; }

    /// <summary>Asked by each <see cref="PressFilter"/>: while this is so, a press does nothing, and nobody hears of it.</summary>
    public Func<bool>? IsIdle { get; set; }

    /// <summary>The widgets below the button's node belong to it.</summary>
    public Action? PointerCame { get; set; }
    public Action? PointerWent { get; set; }

    /// <summary>
    /// The key that does the same. Of all live buttons with that key only the topmost one is pressed, and nobody else hears the key:
    /// Escape closes the topmost thing, Enter presses its filled button.
    /// </summary>
    public Key Key { get; set; }

    public bool IsPointed { get; internal set; }
    public bool IsPressed { get; internal set; }

    internal bool CanBeTapped => IsLive && Node.Get<Image>() is not { IsEnabled: false };
}
