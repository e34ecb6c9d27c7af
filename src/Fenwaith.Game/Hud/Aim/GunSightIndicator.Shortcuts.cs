namespace Fenwaith.Game;

// Shortcuts to the reticle's state.
public sealed partial class GunSightIndicator
{
    public Gauge? spriteReload { get; init; }
    public float ReticleSizeForFire => HitAreaWidth;
    public float actualAspect => Spread.Value;
    public float gunsightSize => _originalSize.X;

    public void SetGunSightDimesions(int barrelId, StretchingReticleSettings settings, float burstSeconds, bool isBurstFire) =>
        AdaptTo(barrelId, settings, burstSeconds, isBurstFire);

    public void SetStartFire() => Spread.StartBurst(Clock.Now);
    public void SetStopFire() => Spread.StopBurst();
    public void SetMoveAspect(float movementFraction) => Spread.IsGunTurning = movementFraction != 0;
    public void SetSpeedAspect(float speedFraction) => Spread.SpeedFraction = Math.Abs(speedFraction);
    public void SetMaxMoveAspect() => Spread.OpenFully();
    public void SetFireAspect() => OpenAfterShot();
    public void SetReloadIndicator(float fill) => spriteReload?.Fill = fill;

    public bool IsTargetColor() => IsOnEnemy;
    public void SetTargetColor() => IsOnEnemy = true;
    public void SetBasicColor() => IsOnEnemy = false;
    public void ActivateSniper() => IsZoomed = true;
    public void DeactivateSniper() => IsZoomed = false;
    public void Show() => IsVisible = true;
    public void Hide() => IsVisible = false;

    public Vector3 ResolveGunSightIndicatorScreenPointForRaycast() => GuiUtils.GetScreenPointOfCenteredGuiTexture(Node);
}
