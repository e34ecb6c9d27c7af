namespace Fenwaith.Engine;

/// <summary>A clickable area. An image on its node makes it visible and, while disabled, prevents presses.</summary>
public sealed class Button : Widget
{
    public static Sound? ClickSound { get; set; }
    public Action? Pressed { get; set; }
    /// <summary>Called when the press ends, even if the pointer has left the button.</summary>
    public Action? Released { get; set; }
    /// <summary>Called when the pointer is released over the same button without having dragged anything.</summary>
    public Action? Clicked { get; set; }

    /// <summary>Returns whether the button ignores the pointer, fingers, Enter and Space. Its own key still works.</summary>
    public Func<bool>? IgnoresPresses { get; set; }

    /// <summary>Called when the pointer moves onto the button or a widget below its node.</summary>
    public Action? PointerEntered { get; set; }
    public Action? PointerLeft { get; set; }

    /// <summary>The key that presses the button, if it's the topmost one with this key. Nothing else gets the key then.</summary>
    public Key Key { get; set; }

    public bool IsHovered { get; internal set; }
    public bool IsPressed { get; internal set; }

    internal bool CanBePressed => IsLive && Node.Get<Image>() is not { IsEnabled: false };

    internal void Click()
    {
        if (!IsGone && Clicked != null) Sounds.PlayGlobally(ClickSound);
        Invoke(Clicked);
    }
}
