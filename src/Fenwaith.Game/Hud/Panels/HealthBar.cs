namespace Fenwaith.Game;

/// <summary>Shows the hit points of the vehicle that the player is aiming at, in a bar above that vehicle.</summary>
public sealed class HealthBar : Component, IRegistered
{
    private Vector2 _originalSize;

    public static HealthBar? Instance => Registry<HealthBar>.Newest;

    /// <summary>The bar itself. Its parts adapt to the size of its node.</summary>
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

    private static VehicleController? Target => GameManager.Instance?.playerCamera?.TankToHealtProgressbar.OrNull();

    public override void Created()
    {
        _originalSize = EnemyHealth.Node.Area.Size;
        EnemyHealth.Hide();
    }

    public override void LateFrame()
    {
        var own = GameManager.Instance?.GetMyTankController();
        var camera = SceneNodeUtils.GetMainCamera();
        if (own == null || camera == null || Target is not { IsCulled: false, CameraTarget: { } top } target)
        {
            EnemyHealth.Hide();
            return;
        }
        EnemyHealth.Show(target, GameConfig.ColorOf(target));

        var isSniper = GameManager.Instance!.IsActiveSniper;
        var share = Vector3.Distance(target.Node.Position, own.Node.Position) / Math.Max(own.viewRange, 1);
        SetSize(Vector2.Min(Vector2.Max(_originalSize * (1 - share), MinSize), MaxSize) * (isSniper ? sniperMultiplier : 1));
        var (low, high) = isSniper ? (MinSniperOffset, MaxSniperOffset) : (MinYOffset, MaxYOffset);
        var lift = Math.Clamp(low + (high - low) * share, low, high);
        var place = OtmManager.ClampToScreen(camera.ToScreen(top.Position + Vector3.UnitY * lift));
        EnemyHealth.Node.Position = new(MathF.Round(place.X), MathF.Round(place.Y + ExtraHeight), 0);
        if (place.Z < 0) EnemyHealth.Hide();
    }

    private void SetSize(Vector2 size)
    {
        if (EnemyHealth.Node.Area.Size == size) return;
        EnemyHealth.Node.Area.Size = size;
    }
}
