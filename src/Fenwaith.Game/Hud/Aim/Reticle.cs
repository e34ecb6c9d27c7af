namespace Fenwaith.Game;

/// <summary>The reticle that follows the barrel. It shows the dispersion, and changes colour on enemies.</summary>
public class Reticle : Component
{
    private const float OnEnemyScale = 0.8f; // only changes how the reticle looks, not where shots hit
    private const float MinSize = 48; // in pixels. A smaller reticle would be invisible in front of an enemy

    private readonly ReticleScale _scale = new();
    private Color _originalColor;
    private int? _barrelId; // the barrel whose settings the reticle uses. Null before the vehicle has weapons

    /// <summary>The coloured parts of the reticle. They change their size with this node.</summary>
    public required IReadOnlyList<Widget> ColoredParts { get; init; }

    /// <summary>Dark parts behind the coloured parts of the reticle. Their colour never changes.</summary>
    public IReadOnlyList<Widget> BackgroundParts { get; init; } = [];
    public Color OnEnemyColor { get; init; } = new(1, 0, 0);

    /// <summary>Changes the dispersion of the vehicle's shells. Null before the player has a vehicle.</summary>
    public AimAssist? AimAssist { get; set; }

    internal ReticleSpread Spread => _scale.Spread;

    /// <summary>Width of the area that a shot can hit, in pixels. Changes whenever the reticle does.</summary>
    public float HitAreaWidth { get; private set; } = 70; // until the reticle first changes

    /// <summary>Size of the reticle's node when it was created. All other sizes are multiples of it.</summary>
    public Vector2 OriginalSize { get; private set; }

    public bool IsOnEnemy
    {
        get => _scale.IsOnEnemy;
        set
        {
            if (_scale.IsOnEnemy == value) return;
            _scale.IsOnEnemy = value;
            foreach (var part in ColoredParts) part.Color = value ? OnEnemyColor : _originalColor;
            Resize();
        }
    }

    /// <summary>Whether the reticle is shown in the sniper view.</summary>
    public bool IsZoomed
    {
        get => _scale.IsZoomed;
        set
        {
            _scale.IsZoomed = value;
            Resize();
        }
    }

    public bool IsVisible
    {
        get;
        set
        {
            field = value;
            foreach (var part in ColoredParts) part.IsEnabled = value;
            foreach (var part in BackgroundParts) part.IsEnabled = value;
        }
    } = true;

    /// <summary>Factor by which aim assist changes the dispersion at the moment.</summary>
    private float AimAssistFactor =>
        IsOnEnemy && AimAssist is { IsTurningCamera: true } ? AimAssist.DispersionFactor : 1;

    public override void OnCreated()
    {
        OriginalSize = Node.Area.Size;
        _originalColor = ColoredParts[0].Color;
    }

    public override void OnFrame()
    {
        var oldSpread = Spread.Value;
        Spread.Update(Clock.Delta);
        if (Spread.Value != oldSpread) Resize();
    }

    /// <summary>Adapts the reticle to the barrel that fires next. Each barrel has settings of its own.</summary>
    public void AdaptTo(int barrelId, StretchingReticleSettings settings, float burstSeconds, bool isBurstFire)
    {
        if (isBurstFire) Spread.HasBurstFire = true; // one barrel with bursts is enough
        if (barrelId == _barrelId) return;
        _barrelId = barrelId;
        _scale.AdaptTo(settings, burstSeconds);
    }

    public void WidenAfterShot() => Spread.WidenAfterShot(_scale.NarrowestFraction, Clock.Now);

    private void Resize()
    {
        HitAreaWidth = _scale.GetHitArea(AimAssistFactor) * OriginalSize.X;
        var size = OriginalSize * _scale.ReticleSize * (IsOnEnemy ? OnEnemyScale : 1);
        Node.Area.Size = Vector2.Max(size, new(MinSize));
    }
}
