namespace Fenwaith.Game;

/// <summary>The visible shield around a vehicle. It fades in and out, and lights up when it is hit.</summary>
public sealed partial class ShieldController : Component
{
    private const float OpaqueAlpha = 255;

    private State _state;
    private Color? _defaultColor;
    private double _fadeStartTime, _lastHitTime = double.NegativeInfinity;

    private enum State
    {
        Raised, // the initial state
        Rising,
        Falling, // remains the state while the shield is down
    }

    public float FadeSeconds { get; set; } = 1; // to fade in or out
    public float HitSeconds { get; set; } = 0.2f; // seconds for which the shield lights up after a hit
    public int MaxAlpha { get; set; } = 255; // opacity of the fully raised shield, from 0 to 255
    public Model? Model { get; set; }
    public Color HitColor { get; set; } = Color.White; // colour of the shield while it lights up after a hit

    /// <summary>Whether the shield can be seen. It can't while the vehicle inside is hidden, but it still stops shells.</summary>
    public bool IsVisible { get; set; } = true;

    public Node? FlareEmitter { get; set; } // a flare that is only visible while the shield is fully raised
    public Node? HitEffect { get; set; } // the effect at the point where the shield was hit

    /// <summary>Colour of the fully raised shield, from the model's material.</summary>
    private Color DefaultColor =>
        _defaultColor ??= (Model?.OwnMaterial.Color ?? Color.White) with { A = MaxAlpha / OpaqueAlpha };

    public override void OnCreated() => FlareEmitter?.IsOn = false;

    public void ActivateShield() => StartFade(State.Rising, startOpacity: 0);
    public void DeactivateShield() => StartFade(State.Falling, startOpacity: 1);

    private void StartFade(State state, float startOpacity)
    {
        if (_state == state) return;
        _state = state;
        _fadeStartTime = Clock.Now;
        SetOpacity(startOpacity);
    }

    /// <param name="hitPosition">The point at which the shield was hit, if known.</param>
    public void PlayHit(Vector3? hitPosition = null)
    {
        _lastHitTime = Clock.Now;
        if (HitEffect == null || hitPosition is not { } position) return;
        HitEffect.IsOn = false; // restarts the effect
        HitEffect.Position = position;
        HitEffect.LocalScale = new(EffectScale.GetForHit(position));
        HitEffect.IsOn = true;
    }

    public override void OnFrame()
    {
        var progress = Math.Clamp((float)(Clock.Now - _fadeStartTime) / FadeSeconds, 0, 1);
        var opacity = _state switch { State.Rising => progress, State.Falling => 1 - progress, _ => 1 };
        SetOpacity(opacity);
        if (_state == State.Rising && progress >= 1) _state = State.Raised;
        Model?.IsEnabled = IsVisible;
        FlareEmitter?.IsOn = IsVisible && _state == State.Raised;
    }

    private void SetOpacity(float opacity)
    {
        if (Model == null) return;
        var isLitByHit = Clock.Now < _lastHitTime + HitSeconds;
        var color = isLitByHit ? HitColor with { A = DefaultColor.A } : DefaultColor;
        Model.OwnMaterial.Color = color.Fade(opacity);
    }
}
