namespace Fenwaith.Engine;

/// <summary>Decides which components see an input. Its owner is the layer or text entry with the input focus, or null.</summary>
internal static class InputVisibility
{
    /// <param name="component">The component that asks, or null for the engine, which reads the input for its widgets.</param>
    /// <param name="pressOwner">The owner when the key was pressed.</param>
    /// <param name="currentOwner">The owner now. If the focus has moved since the press, only components that saw the press also see the
    /// release.</param>
    public static bool CanSee(Component? component, Component? pressOwner, Component? currentOwner)
    {
        if (component == null) return pressOwner == currentOwner;
        var isFadingOut = Fade.IsNodeFadingOut(component.Node);
        if (pressOwner == currentOwner) return CanSeeInputOf(component, currentOwner) && !isFadingOut;
        return CanSeeInputOf(component, pressOwner) && (isFadingOut || !CanSeeInputOf(component, currentOwner));
    }

    private static bool CanSeeInputOf(Component component, Component? owner) => owner switch
    {
        null => true,
        ScreenLayer layer =>
            component.Node.GetAbove<ScreenLayer>() is { } ownLayer
                && (ownLayer == layer || Widgets.Current.Search.IsLayerAbove(ownLayer, layer)),
        _ => false, // only the text entry itself sees its input
    };
}
