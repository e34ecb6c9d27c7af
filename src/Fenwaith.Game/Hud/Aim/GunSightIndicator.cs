namespace Fenwaith.Game;

/// <summary>
/// The reticle that follows the barrel. Its size shows the dispersion of shells. Over an enemy, the reticle shrinks and changes colour.
/// </summary>
public sealed class GunSightIndicator : Component
{
    private const float OnEnemyScale = 0.8f;

    /// <summary>A smaller reticle would be invisible in front of an enemy. In screen units.</summary>
    private const float MinVisibleSize = 48;

    private readonly ReticleSpread _spread = new();
    private ReticleSizes _sizes = ReticleSizes.Default;
    private Vector2 baseDimension;
    private Color basicColor;
    private bool on_robot;

    /// <summary>The barrel whose settings the reticle uses. Null before the vehicle has weapons.</summary>
    private int? actualBarrelID;

    /// <summary>The coloured parts of the reticle. They change their size with this node.</summary>
    public required IReadOnlyList<Widget> sprite { get; init; }

    /// <summary>Dark parts behind the coloured parts of the reticle. Their colour never changes.</summary>
    public IReadOnlyList<Widget> BackgroundParts { get; init; } = [];
    public Gauge? spriteReload { get; init; }
    public Color targetColor { get; init; } = new(1, 0, 0);

    /// <summary>Width of the area that a shot can hit, in screen units.</summary>
    public float ReticleSizeForFire { get; private set; } = 70;

    /// <summary>How far the reticle has opened, from 0 to 1.</summary>
    public float actualAspect => _spread.Value;
    public float gunsightSize => baseDimension.X;
    public bool IsZoomed { get; private set; }

    /// <summary>The sizes for the current view, regardless of what's behind the reticle.</summary>
    private SizeRange ViewSizes => IsZoomed ? _sizes.Zoomed : _sizes.Normal;
    private SizeRange OnEnemySizes => IsZoomed ? _sizes.ZoomedOnEnemy : _sizes.OnEnemy;

    /// <summary>The sizes that determine where shots can hit.</summary>
    private SizeRange HitAreaSizes => on_robot ? OnEnemySizes : ViewSizes;

    public override void OnCreated()
    {
        baseDimension = Node.Area.Size;
        basicColor = sprite[0].Color;
    }

    /// <summary>Adapts the reticle to the barrel that's firing.</summary>
    /// <param name="burstSeconds">Length of a burst.</param>
    public void SetGunSightDimesions(int barrelId, StretchingReticleSettings settings, float burstSeconds, bool isBurstFire)
    {
        _spread.HasBurstFire |= isBurstFire;
        if (barrelId == actualBarrelID) return;
        actualBarrelID = barrelId;
        _spread.Setup(settings, burstSeconds);
        _sizes = ReticleSizes.FromSettings(settings);
    }

    public void SetStartFire() => _spread.StartBurst();
    public void SetStopFire() => _spread.StopBurst();

    /// <param name="movementFraction">How much the gun is turning. 0 if it isn't.</param>
    public void SetMoveAspect(float movementFraction) => _spread.IsGunTurning = movementFraction != 0;
    public void SetSpeedAspect(float speedFraction) => _spread.SpeedFraction = Math.Abs(speedFraction);
    public void SetMaxMoveAspect() => _spread.OpenFully();

    /// <summary>Opens the reticle after a shot.</summary>
    public void SetFireAspect() => _spread.OpenAfterShot(closedFraction: HitAreaSizes.Min / HitAreaSizes.Max);

    public bool IsTargetColor() => on_robot;
    public void SetTargetColor() => SetOnEnemy(isOnEnemy: true);
    public void SetBasicColor() => SetOnEnemy(isOnEnemy: false);

    public void ActivateSniper() => Zoom(isZoomed: true);
    public void DeactivateSniper() => Zoom(isZoomed: false);

    public void Show() => SetVisible(isVisible: true);
    public void Hide() => SetVisible(isVisible: false);
    public void SetReloadIndicator(float fill) => spriteReload?.Fill = fill;

    public Vector3 ResolveGunSightIndicatorScreenPointForRaycast() => GuiUtils.GetScreenPointOfCenteredGuiTexture(Node);

    public override void OnFrame()
    {
        var oldSpread = _spread.Value;
        _spread.Update(Clock.Delta);
        if (_spread.Value != oldSpread) ResizeGunSinght();
    }

    private void SetOnEnemy(bool isOnEnemy)
    {
        if (on_robot == isOnEnemy) return;
        on_robot = isOnEnemy;
        foreach (var part in sprite) part.Color = isOnEnemy ? targetColor : basicColor;
        ResizeGunSinght();
    }

    private void Zoom(bool isZoomed)
    {
        IsZoomed = isZoomed;
        ResizeGunSinght();
    }

    private void SetVisible(bool isVisible)
    {
        foreach (var part in sprite) part.IsEnabled = isVisible;
        foreach (var part in BackgroundParts) part.IsEnabled = isVisible;
    }

    private void ResizeGunSinght()
    {
        var hitAreaSizes = HitAreaSizes;
        var dispersion = hitAreaSizes.Max * (on_robot ? GetAimAssistFactor() : 1);
        ReticleSizeForFire = hitAreaSizes.Clamp(dispersion * _spread.Value) * baseDimension.X;

        var viewSizes = ViewSizes;
        var size = baseDimension * viewSizes.Clamp(_spread.Value * viewSizes.Max) * (on_robot ? OnEnemyScale : 1);
        Node.Area.Size = Vector2.Max(size, new(MinVisibleSize));
    }

    /// <summary>Returns the factor by which aim assist reduces the dispersion of shells.</summary>
    private static float GetAimAssistFactor()
    {
        if (GameManager.Instance is not { playerCamera.IsAutoAim: true } battle) return 1;
        return battle.GetMyTankController()?.AutoAimShellDispersionMultiplier ?? 1;
    }
}
