namespace Fenwaith.Game;

/// <summary>
/// The reticle that follows the barrel. Its size shows the dispersion of shells: it expands while the vehicle is moving, while the turret
/// is turning and after shots. Over an enemy, the reticle shrinks and changes colour.
/// </summary>
public sealed class GunSightIndicator : Component
{
    private const float OnTargetScale = 0.8f, MinVisibleSize = 48;

    private Vector2 baseDimension;
    private Color basicColor;
    private int actualBarrelID = -1;
    private bool is_burst, on_robot;
    private float max_fire_duration, time_in_percent_to_max_stretch, aspectCoef = 0.5f, sniper_multiplier = 1;
    private double start_fire_time;
    private float maxDimension = 1, maxDimensionOnRobot = 0.5f, maxDimensionSniper = 3;
    private float minDimension = 1, minDimensionOnRobot = 0.25f, minDimensionSniper = 3;
    private float actualMaxDimension, actualMinDimension, previousActualAspect;
    private float actualSpeedAspect, actualMoveAspect, actualFireAspect, moveAspect, speedAspect;

    /// <summary>The coloured parts of the reticle. They change their size with this node.</summary>
    public required IReadOnlyList<Widget> sprite { get; init; }

    /// <summary>Dark parts behind the coloured parts of the reticle. Their colour never changes.</summary>
    public IReadOnlyList<Widget> BackgroundParts { get; init; } = [];
    public Gauge? spriteReload { get; init; }
    public Color targetColor { get; init; } = new(1, 0, 0);

    /// <summary>Width of the area that a shot can hit, in screen units.</summary>
    public float ReticleSizeForFire { get; private set; } = 70;

    /// <summary>How far the reticle has expanded, from 0 to 1.</summary>
    public float actualAspect { get; private set; }
    public float gunsightSize => baseDimension.X;
    public bool IsZoomed { get; private set; }

    public override void OnCreated()
    {
        baseDimension = Node.Area.Size;
        basicColor = sprite[0].Color;
        UpdateSizeLimits();
    }

    /// <summary>Sets the limits of the reticle's size for the barrel that's firing, as factors of its original size.</summary>
    /// <param name="resizeSpeed">How fast the reticle expands or shrinks, as a fraction of its range per second.</param>
    /// <param name="burstFireDuration">Length of a burst in seconds.</param>
    /// <param name="fullSizeBurstFraction">Fraction of a burst after which the reticle is fully expanded.</param>
    public void SetGunSightDimesions(
        int barrelId, float maxSize, float maxSniperSize, float resizeSpeed,
        float minSize, float minSniperSize, float minSizeOnEnemy, float maxSizeOnEnemy,
        float sniper_multiplier, float burstFireDuration, float fullSizeBurstFraction, bool isBurstFire)
    {
        is_burst |= isBurstFire;
        if (barrelId == actualBarrelID) return;
        actualBarrelID = barrelId;
        max_fire_duration = Math.Max(max_fire_duration, burstFireDuration);
        time_in_percent_to_max_stretch = fullSizeBurstFraction;
        aspectCoef = resizeSpeed;
        this.sniper_multiplier = sniper_multiplier;
        (minDimension, maxDimension) = (minSize, maxSize);
        (minDimensionSniper, maxDimensionSniper) = (minSniperSize, maxSniperSize);
        (minDimensionOnRobot, maxDimensionOnRobot) = (minSizeOnEnemy, maxSizeOnEnemy);
        UpdateSizeLimits();
    }

    public void SetStartFire() => start_fire_time = Clock.Now;
    public void SetStopFire() => start_fire_time = 0;
    public void SetMoveAspect(float movementFraction) => moveAspect = Math.Abs(movementFraction);
    public void SetSpeedAspect(float speedFraction) => speedAspect = Math.Abs(speedFraction);
    public void SetMaxMoveAspect() => actualMoveAspect = 1;

    /// <summary>Expands the reticle after a shot: fully after a single shot, and gradually during a burst.</summary>
    public void SetFireAspect()
    {
        if (!is_burst || time_in_percent_to_max_stretch == 0 || max_fire_duration == 0)
        {
            actualFireAspect = 1;
            return;
        }
        if (start_fire_time <= 0) return;
        var elapsed = (float)(Clock.Now - start_fire_time);
        if (elapsed >= max_fire_duration)
        {
            start_fire_time = 0;
            return;
        }
        var minFraction = actualMinDimension / actualMaxDimension;
        var expandSeconds = max_fire_duration * time_in_percent_to_max_stretch;
        actualFireAspect = Math.Clamp(minFraction + (1 - minFraction) * elapsed / expandSeconds, 0, 1);
    }

    public bool IsTargetColor() => on_robot;
    public void SetTargetColor() => SetOnTarget(isOnTarget: true);
    public void SetBasicColor() => SetOnTarget(isOnTarget: false);

    public void ActivateSniper() => Zoom(isZoomed: true);
    public void DeactivateSniper() => Zoom(isZoomed: false);

    public void Show() => SetVisible(isVisible: true);
    public void Hide() => SetVisible(isVisible: false);
    public void SetReloadIndicator(float fill) => spriteReload?.Fill = fill;

    public Vector3 ResolveGunSightIndicatorScreenPointForRaycast() => GuiUtils.GetScreenPointOfCenteredGuiTexture(Node);

    public override void OnFrame()
    {
        var maxChange = Clock.Delta * aspectCoef;
        actualMoveAspect = Math.Clamp(actualMoveAspect + (moveAspect > 0 ? maxChange : -maxChange), 0, 1);
        actualSpeedAspect += Math.Clamp(speedAspect - actualSpeedAspect, -maxChange, maxChange);
        actualFireAspect = Math.Clamp(actualFireAspect - maxChange, 0, 1);
        actualAspect = Math.Clamp(actualMoveAspect + actualSpeedAspect + actualFireAspect, 0, 1);
        if (actualAspect != previousActualAspect) ResizeGunSinght();
        previousActualAspect = actualAspect;
    }

    private void SetOnTarget(bool isOnTarget)
    {
        if (on_robot == isOnTarget) return;
        on_robot = isOnTarget;
        foreach (var part in sprite) part.Color = isOnTarget ? targetColor : basicColor;
        UpdateSizeLimits();
        ResizeGunSinght();
    }

    private void Zoom(bool isZoomed)
    {
        IsZoomed = isZoomed;
        UpdateSizeLimits();
        ResizeGunSinght();
    }

    private void SetVisible(bool isVisible)
    {
        foreach (var part in sprite) part.IsEnabled = isVisible;
        foreach (var part in BackgroundParts) part.IsEnabled = isVisible;
    }

    private void UpdateSizeLimits()
    {
        var zoomFactor = IsZoomed ? sniper_multiplier : 1;
        (actualMinDimension, actualMaxDimension) = on_robot
            ? (minDimensionOnRobot * zoomFactor, maxDimensionOnRobot * zoomFactor)
            : SizeLimits;
    }

    private (float Min, float Max) SizeLimits => IsZoomed ? (minDimensionSniper, maxDimensionSniper) : (minDimension, maxDimension);

    private void ResizeGunSinght()
    {
        var dispersion = actualMaxDimension;
        if (on_robot && GameManager.Instance is { playerCamera.IsAutoAim: true } battle)
            dispersion *= battle.GetMyTankController()?.AutoAimShellDispersionMultiplier ?? 1;
        ReticleSizeForFire = ClampSizeFactor(dispersion * actualAspect, actualMinDimension, actualMaxDimension) * baseDimension.X;
        var (min, max) = SizeLimits;
        var size = baseDimension * ClampSizeFactor(actualAspect * max, min, max) * (on_robot ? OnTargetScale : 1);
        Node.Area.Size = Vector2.Max(size, new(MinVisibleSize)); // a smaller reticle would be invisible in front of an enemy
    }

    private static float ClampSizeFactor(float factor, float min, float max) => Math.Min(Math.Max(factor, min), Math.Max(min, max));
}
