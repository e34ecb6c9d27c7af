namespace Fenwaith.Game;

/// <summary>Shows the hit points of the vehicle that the player is aiming at, in a bar above that vehicle.</summary>
public sealed partial class HealthBar : Component, IRegistered
{
    private Vector2 _originalSize;
    private GameManager? _battle;

    public static HealthBar? Instance => Registry<HealthBar>.NewestComponent;

    /// <summary>The bar that shows the hit points. Its parts adapt to the size of its node.</summary>
    public required HitPointBar Bar { get; init; }

    /// <summary>Smallest size of the bar. The bar shrinks with the vehicle's distance.</summary>
    public required Vector2 MinSize { get; init; }

    /// <summary>Largest size of the bar.</summary>
    public required Vector2 MaxSize { get; init; }

    /// <summary>Factor for the bar's size in the sniper view.</summary>
    public float SniperScale { get; init; } = 1;

    /// <summary>Height of the bar above the label point of a vehicle next to the player, in metres.</summary>
    public float MinYOffset { get; init; }

    /// <summary>Height of the bar above the label point of a vehicle at the limit of the player's view range, in metres.</summary>
    public float MaxYOffset { get; init; }

    /// <summary>The value of <see cref="MinYOffset"/> in the sniper view.</summary>
    public float MinSniperOffset { get; init; }

    /// <summary>The value of <see cref="MaxYOffset"/> in the sniper view.</summary>
    public float MaxSniperOffset { get; init; }

    /// <summary>Additional height of the bar in screen units. Leaves room for the vehicle's label.</summary>
    public float ExtraHeight { get; init; }

    public override void OnCreated()
    {
        _originalSize = Bar.Node.Area.Size;
        Bar.Hide();
    }

    public override void OnStarted() => _battle = GameManager.Instance;

    public override void OnLateFrame()
    {
        if (_battle is { Vehicles.Own: { } ownVehicle } battle
            && Scenes.MainCamera is { } camera
            && battle.playerCamera?.Targets.OutlinedVehicle.OrNull() is { IsCulled: false, CameraTarget: { } labelPoint } target)
        {
            Bar.Show(target, GameConfig.GetColor(target));
            var distance = Vector3.Distance(target.Node.Position, ownVehicle.Node.Position);
            Place(camera, labelPoint.Position, distance / Math.Max(ownVehicle.Stats.ViewRange, 1), battle.View.IsSniperActive);
        }
        else Bar.Hide();
    }

    /// <param name="distanceFraction">Distance of the vehicle from the player, as a fraction of the player's view range.</param>
    private void Place(Camera camera, Vector3 labelPoint, float distanceFraction, bool isSniperView)
    {
        SetSize(Vector2.Clamp(_originalSize * (1 - distanceFraction), MinSize, MaxSize) * (isSniperView ? SniperScale : 1));
        var (minHeight, maxHeight) = isSniperView ? (MinSniperOffset, MaxSniperOffset) : (MinYOffset, MaxYOffset);
        var height = Math.Clamp(minHeight + (maxHeight - minHeight) * distanceFraction, minHeight, maxHeight);
        var screenPosition = LabelPlacement.ClampToScreen(camera.ToScreen(labelPoint + Vector3.UnitY * height));
        Bar.Node.Position = new(MathF.Round(screenPosition.X), MathF.Round(screenPosition.Y + ExtraHeight), 0);
        if (screenPosition.Z < 0) Bar.Hide();
    }

    private void SetSize(Vector2 size)
    {
        if (Bar.Node.Area.Size != size) Bar.Node.Area.Size = size;
    }
}
