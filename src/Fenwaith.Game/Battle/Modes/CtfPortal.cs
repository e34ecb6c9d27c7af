namespace Fenwaith.Game;

/// <summary>A round place that belongs to one side: there its flag stands, or its base.</summary>
public abstract class CtfPortal : Component
{
    /// <summary>Metres up to which somebody who flies is still there.</summary>
    private const float Height = 16;

    public required bool IsTeamA { get; init; }

    /// <summary>Metres.</summary>
    public required float Radius { get; init; }

    /// <summary>Lamps and cloth get the colour that the side has for the player.</summary>
    public required Material Paint { get; init; }

    public bool IsEnemy => IsTeamA != (GameManager.Instance?.IsMyTankInTeamA ?? GameConfig.Player.IsTeamA);

    /// <summary>How far somebody has come who takes something here or brings it: 0 to 1.</summary>
    public abstract float Taken { get; }

    /// <summary>Where it is now: flags are carried away.</summary>
    public virtual Vector3 Whereabouts => Node.Position;

    /// <summary>Where a marker shows it.</summary>
    public abstract Vector3 MarkPlace { get; }

    /// <summary>Whether the vehicle carries it.</summary>
    public virtual bool IsOn(VehicleController vehicle) => false;

    /// <summary>An enemy stands where he gets it, if he stays.</summary>
    public virtual bool CanBeTakenBy(VehicleController enemy) => Holds(enemy);

    public bool Holds(VehicleController vehicle) => IsNear(vehicle, Node.Position, Radius);

    internal void ShowSide() => Paint.Color = GameConfig.GetColorByTankPlayerType(IsEnemy);

    internal static bool IsNear(VehicleController vehicle, Vector3 place, float metres)
    {
        var way = vehicle.Node.Position - place;
        return way.X * way.X + way.Z * way.Z < metres * metres && MathF.Abs(way.Y) < Height;
    }
}
