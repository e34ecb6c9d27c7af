namespace Fenwaith.Engine;

/// <summary>
/// Shows its node and all below it more or less clearly; those in each other add up. What is hardly seen can't be pressed.
/// Windows come and go with it: <see cref="Show"/> and <see cref="Hide"/> in place of the node's switch.
/// </summary>
public sealed class Fade : Widget
{
    private const float PressedFrom = 0.5f;

    /// <summary>0: nothing is seen.</summary>
    public float Strength { get; set => field = Math.Clamp(value, 0, 1); } = 1;

    /// <summary>Size of the picture around the middle of its area. Nothing is laid out anew, and pressing goes by the full size.</summary>
    public float Zoom { get; set; } = 1;

    /// <summary>Seconds to come and to go, and the size to begin from.</summary>
    public float SecondsIn { get; set; }
    public float SecondsOut { get; set; }
    public float ZoomFrom { get; set; } = 1;

    /// <summary>On its way out it is still seen, but neither pressed nor heard, and it keeps nothing from others.</summary>
    public bool IsLeaving { get; set; }

    /// <summary>Follows the last widget of the faded part in the drawing order.</summary>
    internal FadeEnd End { get; } = new();

    /// <summary>Switches a node on; one that was on its way out comes back.</summary>
    public static void Show(Node node)
    {
        node.Get<Fade>()?.IsLeaving = false;
        node.IsOn = true;
    }

    /// <summary>Switches a node off, after it has faded.</summary>
    public static void Hide(Node node)
    {
        if (node.IsLive && node.Get<Fade>() is { SecondsOut: > 0 } fade) fade.IsLeaving = true;
        else node.IsOn = false;
    }

    /// <summary>Whether a node is on and not on its way out.</summary>
    public static bool IsShown(Node node) => node.IsOn && node.Get<Fade>() is not { IsLeaving: true };

    internal override void WentLive()
    {
        base.WentLive();
        if (SecondsIn > 0) Grow(to: 0);
    }

    internal override void WentOff()
    {
        base.WentOff();
        if (SecondsOut > 0) IsLeaving = false;
    }

    public override void Frame()
    {
        if (IsLeaving && SecondsOut > 0)
        {
            Grow(Strength - Clock.SteadyDelta / SecondsOut);
            if (Strength <= 0) Node.IsOn = false;
        }
        else if (SecondsIn > 0 && Strength < 1) Grow(Strength + Clock.SteadyDelta / SecondsIn);
    }

    private void Grow(float to)
    {
        Strength = to;
        Zoom = float.Lerp(ZoomFrom, 1, 1 - (1 - Strength) * (1 - Strength));
    }

    internal static bool IsLeavingWith(Node node)
    {
        for (var fade = node.GetAbove<Fade>(); fade != null; fade = fade.Node.Parent?.GetAbove<Fade>())
            if (fade.IsLeaving) return true;
        return false;
    }

    /// <summary>Whether a node can be pressed, as far as this goes.</summary>
    internal static bool IsClear(Node node)
    {
        var strength = 1f;
        for (var fade = node.GetAbove<Fade>(); fade != null; fade = fade.Node.Parent?.GetAbove<Fade>())
            strength *= fade.IsLeaving ? 0 : fade.Strength;
        return strength >= PressedFrom;
    }
}

/// <summary>Where a <see cref="Fade"/> ends.</summary>
internal sealed class FadeEnd : Component;
