namespace Fenwaith.Game;

/// <summary>How the bubble of a shield comes, goes and takes a hit.</summary>
public sealed class ShieldController : Component
{
    private const float OpaqueAlpha = 255;

    private Color? default_color;
    private double start_showing, start_hidding, start_hit;
    private bool showing, hidding, hitting;

    /// <summary>Seconds that it takes to fade, and that it shines after a hit.</summary>
    public float AnimationDelayInSec { get; set; } = 1;
    public float HitIndicatorDelayInSec { get; set; } = 0.2f;

    /// <summary>Opacity of the whole bubble, 0 to 255.</summary>
    public int MaxAlpha { get; set; } = 255;
    public Model? renderer { get; set; }

    /// <summary>The bubble's colour while it shines.</summary>
    public Color HitColor { get; set; } = Color.White;

    /// <summary>Off while nobody sees who is inside. Shells end at it all the same.</summary>
    public bool IsSeen { get; set; } = true;

    /// <summary>Seen only while the bubble is whole.</summary>
    public Node? FlareEmitter { get; set; }

    /// <summary>Plays where the bubble was struck.</summary>
    public Node? HitSpot { get; set; }

    private Color Usual => default_color ??= (renderer?.OwnMaterial.Color ?? Color.White) with { A = MaxAlpha / OpaqueAlpha };

    public override void Created()
    {
        if (FlareEmitter != null) FlareEmitter.IsOn = false;
    }

    public void ActivateShield()
    {
        if (showing) return;
        (showing, hidding, start_showing) = (true, false, Clock.Now);
        Paint(opacity: 0);
    }

    public void DeactivateShield()
    {
        if (hidding) return;
        (showing, hidding, start_hidding) = (false, true, Clock.Now);
        Paint(opacity: 1);
    }

    /// <param name="at">Where it was struck, if that is known.</param>
    public void PlayHit(Vector3? at = null)
    {
        (hitting, start_hit) = (true, Clock.Now);
        if (HitSpot == null || at is not { } place) return;
        HitSpot.IsOn = false;
        HitSpot.Position = place;
        HitSpot.IsOn = true;
    }

    public override void Frame()
    {
        if (Clock.Now >= start_hit + HitIndicatorDelayInSec) hitting = false;
        var opacity = hidding ? 1 - Passed(start_hidding) : showing ? Passed(start_showing) : 1;
        Paint(opacity);
        if (opacity >= 1) showing = false;
        renderer?.IsEnabled = IsSeen;
        FlareEmitter?.IsOn = IsSeen && !showing && !hidding;
    }

    private float Passed(double since) => Math.Clamp((float)(Clock.Now - since) / AnimationDelayInSec, 0, 1);

    private void Paint(float opacity)
    {
        if (renderer != null) renderer.OwnMaterial.Color = (hitting ? HitColor with { A = Usual.A } : Usual).Fade(opacity);
    }
}
