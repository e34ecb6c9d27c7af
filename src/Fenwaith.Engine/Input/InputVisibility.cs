namespace Fenwaith.Engine;

/// <summary>Decides which components see an input. It belongs to a modal window, a text entry or nobody.</summary>
internal static class InputVisibility
{
    /// <param name="component">The component that asks, or null for the engine itself.</param>
    /// <param name="pressOwner">The owner when the button was pressed.</param>
    /// <param name="focusOwner">The owner now.</param>
    public static bool CanSee(Component? component, Component? pressOwner, Component? focusOwner)
    {
        var hasFocusMoved = pressOwner != focusOwner;
        if (component == null) return !hasFocusMoved;
        var hasFocus = CanSeeInputOf(component, focusOwner) && !Fade.IsNodeFadingOut(component.Node);
        if (!hasFocusMoved) return hasFocus;
        // The press was meant for the previous owner.
        // Components that saw it, but have lost the focus, still have to see the release.
        return !hasFocus && CanSeeInputOf(component, pressOwner);
    }

    private static bool CanSeeInputOf(Component component, Component? owner) => owner switch
    {
        null => true,
        ScreenLayer window => Widgets.Current.Search.IsInFront(component, window),
        _ => false, // the engine itself handles what is typed into a text entry
    };
}
