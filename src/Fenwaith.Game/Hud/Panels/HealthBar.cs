namespace Fenwaith.Game;

/// <summary>Shows the hit points of the vehicle that the player is aiming at, in a bar above that vehicle.</summary>
public sealed partial class HealthBar : Component, IRegistered
{
    private Vector2 _originalSize;
    private GameManager? _battle;

    /// <summary>The bar that shows the hit points. Its parts adapt to the size of its node.</summary>
    public required HitPointBar Bar { get; init; }

    /// <summary>Smallest size of the bar, which shrinks with the vehicle's distance.</summary>
    public required Vector2 MinSize { get; init; }
    public required Vector2 MaxSize { get; init; }

    /// <summary>Factor for the size of the bar in the sniper view.</summary>
    public float SniperScale { get; init; } = 1;
    public BarHeight NormalHeight { get; init; }
    public BarHeight SniperHeight { get; init; }

    /// <summary>How much higher the bar is on the screen, in pixels. Leaves room for the vehicle's label.</summary>
    public float LabelHeight { get; init; }

    public override void OnCreated()
    {
        _originalSize = Bar.Node.Area.Size;
        Bar.Hide();
    }

    public override void OnStarted() => _battle = GameManager.Instance;

    public override void OnLateFrame()
    {
        var target = _battle?.View.Camera?.Targets.OutlinedVehicle.OrNull();
        if (target is { IsCulled: false, CameraTarget: { } labelPoint } && TryPlace(target, labelPoint.Position))
            Bar.Show(target, GameConfig.GetColor(target));
        else Bar.Hide();
    }

    /// <summary>Moves the bar to a vehicle, and adapts its size to the distance.</summary>
    /// <returns>False if the vehicle is behind the camera, or if the player has no vehicle.</returns>
    private bool TryPlace(VehicleController target, Vector3 labelPoint)
    {
        if (_battle is not { Vehicles.Own: { } ownVehicle } battle || Scenes.MainCamera is not { } camera) return false;
        var distance = Vector3.Distance(target.Node.Position, ownVehicle.Node.Position);
        var distanceFraction = distance / Math.Max(ownVehicle.Stats.ViewRange, 1);
        var (height, scale) = battle.View.IsSniperActive ? (SniperHeight, SniperScale) : (NormalHeight, 1);
        var screenPosition = camera.ToScreen(labelPoint + Vector3.UnitY * height.Get(distanceFraction));
        if (screenPosition.Z < 0) return false;
        screenPosition = LabelPlacement.ClampToMiddle(screenPosition);
        Bar.Node.Position = new(MathF.Round(screenPosition.X), MathF.Round(screenPosition.Y + LabelHeight), 0);
        Bar.Node.Area.Size = Vector2.Clamp(_originalSize * (1 - distanceFraction), MinSize, MaxSize) * scale;
        return true;
    }
}

/// <summary>How high the health bar is above a vehicle's label point, in metres.</summary>
/// <param name="Near">The height over a vehicle next to the player.</param>
/// <param name="Far">The height over a vehicle at the limit of the player's view range.</param>
public readonly record struct BarHeight(float Near, float Far)
{
    public float Get(float distanceFraction) => Math.Clamp(Near + (Far - Near) * distanceFraction, Near, Far);
}
