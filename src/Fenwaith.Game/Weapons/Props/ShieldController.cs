namespace Fenwaith.Game;

/// <summary>The visible shield around a vehicle. It fades in and out, and lights up when it is hit.</summary>
public sealed class ShieldController : Component
{
    private const float OpaqueAlpha = 255;

    private Color? default_color;
    private FadeState _fade;
    private double _fadeStartTime, _lastHitTime = double.NegativeInfinity;

    private enum FadeState { None, In, Out }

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

    public void ActivateShield() => StartFade(FadeState.In, startOpacity: 0);
    public void DeactivateShield() => StartFade(FadeState.Out, startOpacity: 1);

    /// <param name="hitPosition">The point at which the shield was hit, if known.</param>
    public void PlayHit(Vector3? hitPosition = null)
    {
        _lastHitTime = Clock.Now;
        if (HitEffect == null || hitPosition is not { } position) return;
        HitEffect.IsOn = false;
        HitEffect.Position = position;
        HitEffect.LocalScale = new(EffectScale.GetForHit(position));
        HitEffect.IsOn = true;
    }

    public override void OnFrame()
    {
        var progress = Math.Clamp((float)(Clock.Now - _fadeStartTime) / AnimationDelayInSec, 0, 1);
        SetOpacity(_fade switch { FadeState.In => progress, FadeState.Out => 1 - progress, _ => 1 });
        if (_fade == FadeState.In && progress >= 1) _fade = FadeState.None;
        renderer?.IsEnabled = IsVisible;
        FlareEmitter?.IsOn = IsVisible && _fade == FadeState.None;
    }

    private void StartFade(FadeState fade, float startOpacity)
    {
        if (_fade == fade) return;
        _fade = fade;
        _fadeStartTime = Clock.Now;
        SetOpacity(startOpacity);
    }

    private void SetOpacity(float opacity)
    {
        if (renderer == null) return;
        var isLitByHit = Clock.Now < _lastHitTime + HitIndicatorDelayInSec;
        var color = isLitByHit ? HitColor with { A = DefaultColor.A } : DefaultColor;
        renderer.OwnMaterial.Color = color.Fade(opacity);
    }
}
