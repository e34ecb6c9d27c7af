namespace Fenwaith.Game;

/// <summary>The visible shield around a vehicle. It fades in and out, and lights up when it is hit.</summary>
public sealed class ShieldController : Component
{
    private const float OpaqueAlpha = 255;

    private Color? default_color;
    private double start_showing, start_hidding, start_hit;
    private bool showing, hidding, hitting;

    /// <summary>Seconds that the shield takes to fade in or out.</summary>
    public float AnimationDelayInSec { get; set; } = 1;

    /// <summary>Seconds for which the shield lights up after a hit.</summary>
    public float HitIndicatorDelayInSec { get; set; } = 0.2f;

    /// <summary>Opacity of the fully raised shield, from 0 to 255.</summary>
    public int MaxAlpha { get; set; } = 255;
    public Model? renderer { get; set; }

    /// <summary>Colour of the shield while it lights up after a hit.</summary>
    public Color HitColor { get; set; } = Color.White;

    /// <summary>Whether the shield can be seen. It can't while the vehicle inside is hidden, but it still stops shells.</summary>
    public bool IsVisible { get; set; } = true;

    /// <summary>A flare that is only visible while the shield is fully raised.</summary>
    public Node? FlareEmitter { get; set; }

    /// <summary>The effect at the point where the shield was hit.</summary>
    public Node? HitEffect { get; set; }

    private Color DefaultColor => default_color ??= (renderer?.OwnMaterial.Color ?? Color.White) with { A = MaxAlpha / OpaqueAlpha };

    public override void OnCreated()
    {
        if (FlareEmitter != null) FlareEmitter.IsOn = false;
    }

    public void ActivateShield()
    {
        if (showing) return;
        (showing, hidding) = (true, false);
        start_showing = Clock.Now;
        SetOpacity(opacity: 0);
    }

    public void DeactivateShield()
    {
        if (hidding) return;
        (showing, hidding) = (false, true);
        start_hidding = Clock.Now;
        SetOpacity(opacity: 1);
    }

    /// <param name="hitPosition">The point at which the shield was hit, if known.</param>
    public void PlayHit(Vector3? hitPosition = null)
    {
        hitting = true;
        start_hit = Clock.Now;
        if (HitEffect == null || hitPosition is not { } position) return;
        HitEffect.IsOn = false;
        HitEffect.Position = position;
        HitEffect.LocalScale = new(PlayerCamera.GetShotEffectScale(position, isHit: true));
        HitEffect.IsOn = true;
    }

    public override void OnFrame()
    {
        if (Clock.Now >= start_hit + HitIndicatorDelayInSec) hitting = false;
        var opacity = 1f;
        if (hidding) opacity = 1 - GetFadeProgress(start_hidding);
        else if (showing) opacity = GetFadeProgress(start_showing);
        SetOpacity(opacity);
        if (opacity >= 1) showing = false;
        renderer?.IsEnabled = IsVisible;
        FlareEmitter?.IsOn = IsVisible && !showing && !hidding;
    }

    private float GetFadeProgress(double startTime) => Math.Clamp((float)(Clock.Now - startTime) / AnimationDelayInSec, 0, 1);

    private void SetOpacity(float opacity)
    {
        if (renderer == null) return;
        var color = hitting ? HitColor with { A = DefaultColor.A } : DefaultColor;
        renderer.OwnMaterial.Color = color.Fade(opacity);
    }
}
