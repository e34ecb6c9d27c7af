namespace Fenwaith.Game;

/// <summary>Shows the hit points of the vehicle that the player is aiming at, in a bar above that vehicle.</summary>
public sealed class HealthBar : Component, IRegistered
{
    private Vector2 _originalSize;

    public static HealthBar? Instance => Registry<HealthBar>.NewestComponent;

    /// <summary>The bar that shows the hit points. Its parts adapt to the size of its node.</summary>
    public required HitPointBar EnemyHealth { get; init; }

    /// <summary>Smallest size of the bar. The bar shrinks with the vehicle's distance.</summary>
    public required Vector2 MinSize { get; init; }

    /// <summary>Largest size of the bar.</summary>
    public required Vector2 MaxSize { get; init; }

    /// <summary>Factor for the bar's size in the sniper view.</summary>
    public float sniperMultiplier { get; init; } = 3;

    /// <summary>Height of the bar above the label point of a vehicle next to the player, in metres.</summary>
    public float MinYOffset { get; init; } = 1.5f;

    /// <summary>Height of the bar above the label point of a vehicle at the limit of the player's view range, in metres.</summary>
    public float MaxYOffset { get; init; } = 35;

    /// <summary>The value of <see cref="MinYOffset"/> in the sniper view.</summary>
    public float MinSniperOffset { get; init; } = 0.5f;

    /// <summary>The value of <see cref="MaxYOffset"/> in the sniper view.</summary>
    public float MaxSniperOffset { get; init; } = 10;

    /// <summary>Additional height of the bar in screen units. Leaves room for the vehicle's label.</summary>
    public float ExtraHeight { get; init; }

    private static VehicleController? Target => GameManager.Instance?.playerCamera?.Targets.OutlinedVehicle.OrNull();

    public override void OnCreated()
    {
        _originalSize = EnemyHealth.Node.Area.Size;
        EnemyHealth.Hide();
    }

    public override void OnLateFrame()
    {
        var ownVehicle = GameManager.Instance?.Vehicles.Own;
        var camera = Scenes.MainCamera;
        if (ownVehicle == null || camera == null || Target is not { IsCulled: false, CameraTarget: { } cameraTarget } target)
        {
            EnemyHealth.Hide();
            return;
        }
        EnemyHealth.Show(target, GameConfig.GetColor(target));

        var isSniperView = GameManager.Instance!.View.IsSniperActive;
        var distanceFraction = Vector3.Distance(target.Node.Position, ownVehicle.Node.Position) / Math.Max(ownVehicle.Stats.ViewRange, 1);
        SetSize(Vector2.Min(Vector2.Max(_originalSize * (1 - distanceFraction), MinSize), MaxSize) * (isSniperView ? sniperMultiplier : 1));
        var (minHeight, maxHeight) = isSniperView ? (MinSniperOffset, MaxSniperOffset) : (MinYOffset, MaxYOffset);
        var height = Math.Clamp(minHeight + (maxHeight - minHeight) * distanceFraction, minHeight, maxHeight);
        var screenPosition = OtmManager.ClampToScreen(camera.ToScreen(cameraTarget.Position + Vector3.UnitY * height));
        EnemyHealth.Node.Position = new(MathF.Round(screenPosition.X), MathF.Round(screenPosition.Y + ExtraHeight), 0);
        if (screenPosition.Z < 0) EnemyHealth.Hide();
    }

    private void SetSize(Vector2 size)
    {
        if (EnemyHealth.Node.Area.Size == size) return;
        EnemyHealth.Node.Area.Size = size;
    }
}
