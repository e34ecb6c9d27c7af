namespace Fenwaith.Engine;

/// <summary>
/// Fades its node and everything below it; nested fades multiply. Widgets that are hardly visible can't be pressed. To let a window fade in
/// and out, call <see cref="Show"/> and <see cref="Hide"/> instead of setting <see cref="Node.IsOn"/>.
/// </summary>
public sealed class Fade : Widget
{
    private const float MinPressableStrength = 0.5f;

    /// <summary>Opacity, from 0 (invisible) to 1.</summary>
    public float Opacity { get; set => field = Math.Clamp(value, 0, 1); } = 1;

    /// <summary>
    /// Scale of the drawn widgets around the centre of the area. It changes neither the layout nor the area that can be pressed.
    /// </summary>
    public float Zoom { get; set; } = 1;

    /// <summary>Duration of fading in.</summary>
    public float FadeInSeconds { get; set; }
    /// <summary>Duration of fading out.</summary>
    public float FadeOutSeconds { get; set; }
    /// <summary>Zoom at which fading in starts and fading out ends.</summary>
    public float StartZoom { get; set; } = 1;

    /// <summary>Whether it is fading out. It is still visible then, but gets no input and keeps none from others.</summary>
    public bool IsFadingOut { get; set; }

    /// <summary>Marks the end of the faded part in the drawing order.</summary>
    internal FadeEnd End { get; } = new();

    /// <summary>Switches a node on, or brings it back while it's fading out.</summary>
    public static void Show(Node node)
    {
        node.Get<Fade>()?.IsFadingOut = false;
        node.IsOn = true;
    }

    /// <summary>Switches a node off once it has faded out.</summary>
    public static void Hide(Node node)
    {
        if (node.IsLive && node.Get<Fade>() is { FadeOutSeconds: > 0 } fade) fade.IsFadingOut = true;
        else node.IsOn = false;
    }

    /// <summary>Whether a node is on and not fading out.</summary>
    public static bool IsShown(Node node) => node.IsOn && node.Get<Fade>() is not { IsFadingOut: true };

    internal override void WentLive()
    {
        base.WentLive();
        if (FadeInSeconds > 0) SetStrength(to: 0);
    }

    internal override void WentOff()
    {
        base.WentOff();
        if (FadeOutSeconds > 0) IsFadingOut = false;
    }

    public override void Frame()
    {
        if (IsFadingOut && FadeOutSeconds > 0)
        {
            SetStrength(Opacity - Clock.UnscaledDelta / FadeOutSeconds);
            if (Opacity <= 0) Node.IsOn = false;
        }
        else if (FadeInSeconds > 0 && Opacity < 1) SetStrength(Opacity + Clock.UnscaledDelta / FadeInSeconds);
    }

    private void SetStrength(float to)
    {
        Opacity = to;
        Zoom = float.Lerp(StartZoom, 1, 1 - (1 - Opacity) * (1 - Opacity));
    }

    internal static bool IsFadingOutWith(Node node)
    {
        for (var fade = node.GetAbove<Fade>(); fade != null; fade = fade.Node.Parent?.GetAbove<Fade>())
            if (fade.IsFadingOut) return true;
        return false;
    }

    /// <summary>Whether the fades above a node leave it visible enough to be pressed.</summary>
    internal static bool IsVisibleEnough(Node node)
    {
        var strength = 1f;
        for (var fade = node.GetAbove<Fade>(); fade != null; fade = fade.Node.Parent?.GetAbove<Fade>())
            strength *= fade.IsFadingOut ? 0 : fade.Opacity;
        return strength >= MinPressableStrength;
    }
}

/// <summary>Marks the end of a <see cref="Fade"/> in the drawing order.</summary>
internal sealed class FadeEnd : Component;
