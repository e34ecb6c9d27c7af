namespace Fenwaith.Game;

/// <summary>A round area that belongs to one team and contains its flag or base.</summary>
public abstract partial class CtfPortal : Component
{
    /// <summary>Metres above or below the centre up to which a vehicle still counts as inside.</summary>
    private const float Height = 16;

    public required bool IsTeamA { get; init; }
    public required float Radius { get; init; }

    /// <summary>Material of the lamps and the flag's cloth. It has the colour of the player's team or of the enemy team.</summary>
    public required Material TeamMaterial { get; init; }

    public bool IsEnemy => IsTeamA != (GameManager.Instance?.IsMyTankInTeamA ?? GameConfig.Player.IsTeamA);
    public abstract float CaptureProgress { get; }
    public virtual Vector3 CurrentPosition => Node.Position;

    public abstract Vector3 MarkerPosition { get; }

    /// <summary>Whether the vehicle is carrying this flag. Always false for a base.</summary>
    public virtual bool IsCarriedBy(VehicleController vehicle) => false;

    /// <summary>Whether the enemy would take the flag or capture the base by staying in place.</summary>
    public virtual bool CanBeCapturedBy(VehicleController enemy) => Contains(enemy);

    public bool Contains(VehicleController vehicle) => IsNear(vehicle, Node.Position, Radius);

    internal void ShowTeamColor() => TeamMaterial.Color = GameConfig.GetColorByTankPlayerType(IsEnemy);

    internal static bool IsNear(VehicleController vehicle, Vector3 position, float maxDistance)
    {
        var offset = vehicle.Node.Position - position;
        return offset.X * offset.X + offset.Z * offset.Z < maxDistance * maxDistance && MathF.Abs(offset.Y) < Height;
    }
}
