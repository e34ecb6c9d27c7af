namespace Fenwaith.Game;

/// <summary>
/// The reticle that follows the barrel. Its size shows the dispersion of shells. Over an enemy, the reticle shrinks and changes colour.
/// </summary>
public sealed partial class GunSightIndicator : Component
{
    private const float OnEnemyScale = 0.8f;

    /// <summary>A smaller reticle would be invisible in front of an enemy. In screen units.</summary>
    private const float MinVisibleSize = 48;

    private GameManager? _battle;
    private ReticleSizes _sizes = ReticleSizes.Default;
    private Vector2 _originalSize;
    private Color _originalColor;

    /// <summary>The barrel whose settings the reticle uses. Null before the vehicle has weapons.</summary>
    private int? _barrelId;

    /// <summary>The coloured parts of the reticle. They change their size with this node.</summary>
    public required IReadOnlyList<Widget> sprite { get; init; }

    /// <summary>Dark parts behind the coloured parts of the reticle. Their colour never changes.</summary>
    public IReadOnlyList<Widget> BackgroundParts { get; init; } = [];
    public Color targetColor { get; init; } = new(1, 0, 0);

    internal ReticleSpread Spread { get; } = new();

    /// <summary>Width of the area that a shot can hit, in screen units.</summary>
    public float HitAreaWidth { get; private set; } = 70;

    /// <summary>Whether the reticle is over an enemy.</summary>
    public bool IsOnEnemy
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            foreach (var part in sprite) part.Color = value ? targetColor : _originalColor;
            Resize();
        }
    }

    /// <summary>Whether the reticle is shown in the sniper view.</summary>
    public bool IsZoomed
    {
        get;
        set
        {
            field = value;
            Resize();
        }
    }

    public bool IsVisible
    {
        get => sprite[0].IsEnabled;
        set
        {
            foreach (var part in sprite) part.IsEnabled = value;
            foreach (var part in BackgroundParts) part.IsEnabled = value;
        }
    }

    /// <summary>The sizes for the current view, regardless of what's behind the reticle.</summary>
    private SizeRange ViewSizes => IsZoomed ? _sizes.Zoomed : _sizes.Normal;
    private SizeRange OnEnemySizes => IsZoomed ? _sizes.ZoomedOnEnemy : _sizes.OnEnemy;

    /// <summary>The sizes that determine where shots can hit.</summary>
    private SizeRange HitAreaSizes => IsOnEnemy ? OnEnemySizes : ViewSizes;

    /// <summary>The factor by which aim assist reduces the dispersion of shells.</summary>
    private float AimAssistFactor => IsOnEnemy && _battle is { playerCamera.Targets.IsAutoAimActive: true }
        ? _battle.Vehicles.Own?.PlayerAim.Assist.DispersionFactor ?? 1
        : 1;

    public override void OnCreated()
    {
        _originalSize = Node.Area.Size;
        _originalColor = sprite[0].Color;
    }

    public override void OnStarted() => _battle = Registry<GameManager>.NewestComponent;

    public override void OnFrame()
    {
        var oldSpread = Spread.Value;
        Spread.Update(Clock.Delta);
        if (Spread.Value != oldSpread) Resize();
    }

    /// <summary>Adapts the reticle to the barrel that's firing.</summary>
    /// <param name="burstSeconds">Length of a burst.</param>
    public void AdaptTo(int barrelId, StretchingReticleSettings settings, float burstSeconds, bool isBurstFire)
    {
        Spread.HasBurstFire |= isBurstFire;
        if (barrelId == _barrelId) return;
        _barrelId = barrelId;
        Spread.Setup(settings, burstSeconds);
        _sizes = ReticleSizes.FromSettings(settings);
    }

    public void OpenAfterShot() => Spread.OpenAfterShot(closedFraction: HitAreaSizes.Min / HitAreaSizes.Max);

    private void Resize()
    {
        var dispersion = HitAreaSizes.Max * AimAssistFactor;
        HitAreaWidth = HitAreaSizes.Clamp(dispersion * Spread.Value) * _originalSize.X;

        var size = _originalSize * ViewSizes.Clamp(Spread.Value * ViewSizes.Max) * (IsOnEnemy ? OnEnemyScale : 1);
        Node.Area.Size = Vector2.Max(size, new(MinVisibleSize));
    }
}
