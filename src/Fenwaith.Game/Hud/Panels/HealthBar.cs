namespace Fenwaith.Game;

/// <summary>Shows the hit points of the vehicle at which the player is aiming, above that vehicle.</summary>
public sealed class HealthBar : Component, IRegistered
{
    private Vector2 _originalSize;

    public static HealthBar? Instance => Registry<HealthBar>.Newest;

    /// <summary>The bar. Its parts adapt to the size of its node.</summary>
    public required HitPointBar EnemyHealth { get; init; }

    /// <summary>Limits of the bar's size, which shrinks with the distance.</summary>
    public required Vector2 MinSize { get; init; }
    public required Vector2 MaxSize { get; init; }
    public float sniperMultiplier { get; init; } = 3;

    /// <summary>
    /// Metres from a vehicle's label point up to the bar. The minimum applies next to the player, the maximum at the limit of the view
    /// range.
    /// </summary>
    public float MinYOffset { get; init; } = 1.5f;
    public float MaxYOffset { get; init; } = 35;
    public float MinSniperOffset { get; init; } = 0.5f;
    public float MaxSniperOffset { get; init; } = 10;

    /// <summary>Additional distance in units of the screen, which leaves room for the label.</summary>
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
