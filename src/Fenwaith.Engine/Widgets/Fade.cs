namespace Fenwaith.Engine;

/// <summary>Fades its node and everything below it: in and out, or to a constant opacity.</summary>
/// <remarks><see cref="Show"/> and <see cref="Hide"/> fade a node in and out, if it has a fade.</remarks>
public sealed class Fade : Widget
{
    /// <summary>Widgets that are more transparent than this can't be pressed.</summary>
    private const float MinPressableOpacity = 0.5f;

    /// <summary>Opacity, from 0 to 1. With <see cref="FadeInSeconds"/>, it returns to 1 by itself.</summary>
    public float Opacity { get; set => field = Math.Clamp(value, 0, 1); } = 1;

    /// <summary>Scale at which the widgets are drawn. The layout and the pressable area don't change.</summary>
    public float Zoom { get; set; } = 1;

    // 0 if the node appears or disappears immediately.
    public float FadeInSeconds { get; set; }
    public float FadeOutSeconds { get; set; }

    /// <summary>Zoom at the start of the fade-in and at the end of the fade-out.</summary>
    public float StartZoom { get; set; } = 1;

    /// <summary>Whether the widgets are fading out or sliding away, and ignore the player's input.</summary>
    public bool IsFadingOut { get; set; }

    internal FadeEnd EndMarker { get; } = new();

    /// <summary>Enables a node, or brings it back if it's fading out.</summary>
    public static void Show(Node node)
    {
        node.Get<Fade>()?.IsFadingOut = false;
        node.IsOn = true;
    }

    /// <summary>Disables a node once it has faded out.</summary>
    public static void Hide(Node node)
    {
        if (node.IsLive && node.Get<Fade>() is { FadeOutSeconds: > 0 } fade) fade.IsFadingOut = true;
        else node.IsOn = false;
    }

    /// <summary>Whether a node is enabled, and isn't fading out.</summary>
    public static bool IsShown(Node node) => node.IsOn && node.Get<Fade>() is not { IsFadingOut: true };

    internal override void OnActivated()
    {
        base.OnActivated();
        if (FadeInSeconds > 0) SetOpacityAndZoom(opacity: 0);
    }

    internal override void OnDeactivated()
    {
        base.OnDeactivated();
        if (FadeOutSeconds > 0) IsFadingOut = false;
    }

    public override void OnFrame()
    {
        if (IsFadingOut && FadeOutSeconds > 0)
        {
            SetOpacityAndZoom(Opacity - Clock.UnscaledDelta / FadeOutSeconds);
            if (Opacity <= 0) Node.IsOn = false;
        }
        else if (FadeInSeconds > 0 && Opacity < 1) SetOpacityAndZoom(Opacity + Clock.UnscaledDelta / FadeInSeconds);
    }

    private void SetOpacityAndZoom(float opacity)
    {
        Opacity = opacity;
        var transparency = 1 - Opacity;
        var easedProgress = 1 - transparency * transparency; // slows down towards the end
        Zoom = float.Lerp(StartZoom, 1, easedProgress);
    }

    /// <summary>Whether a node is fading out, alone or with one above it.</summary>
    internal static bool IsNodeFadingOut(Node node)
    {
        for (var fade = node.GetAbove<Fade>(); fade != null; fade = fade.Node.Parent?.GetAbove<Fade>())
            if (fade.IsFadingOut) return true;
        return false;
    }

    /// <summary>Whether the fades of a node and of those above it leave it visible enough to be pressed.</summary>
    internal static bool IsOpaqueEnough(Node node)
    {
        var opacity = 1f;
        for (var fade = node.GetAbove<Fade>(); fade != null; fade = fade.Node.Parent?.GetAbove<Fade>())
            opacity *= fade.IsFadingOut ? 0 : fade.Opacity;
        return opacity >= MinPressableOpacity;
    }
}

/// <summary>Marks the end of a <see cref="Fade"/> in the drawing order, which is a flat list.</summary>
internal sealed class FadeEnd : Component;
