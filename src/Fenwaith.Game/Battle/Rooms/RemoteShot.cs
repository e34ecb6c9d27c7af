namespace Fenwaith.Game;

/// <summary>A shot that was fired on another client, a moment ago.</summary>
/// <param name="targetPoint">The point at which the shooter aimed.</param>
internal readonly struct RemoteShot(VehicleController shooter, Vector3 targetPoint)
{
    /// <summary>A shot counts as aimed at an enemy only if it passes the enemy within this many metres.</summary>
    private const float MaxMissMetres = 10;

    /// <summary>A shot counts as aimed at an enemy only if it misses by less than this fraction of the enemy's distance.</summary>
    private const float MaxMissFraction = 0.25f;
    private const float HullRadius = 3.5f;

    private readonly Vector3 _start = shooter.Node.Position;

    private Vector3 Path => targetPoint - _start;

    /// <summary>Corrects the point for the target's movement since the shot, so that it hits as on the shooter's screen.</summary>
    public Vector3 FindCurrentTarget(List<VehicleController> vehicles, float delaySeconds)
    {
        var minMissDistance = MaxMissMetres;
        var targetMovement = Vector3.Zero;
        foreach (var enemy in vehicles)
        {
            if (enemy.Owner.IsTeamA == shooter.Owner.IsTeamA || enemy.Network == null) continue;
            var velocity = enemy.Network.Velocity;
            var distance = Vector3.Distance(_start, enemy.Node.Position);
            if (distance > Path.Length() + HullRadius) continue; // the shot hit something in front of this enemy

            // How far the shot passed from where the shooter saw the enemy
            var flightSeconds = distance / shooter.Weapons.ShellSpeed;
            var seenPosition = enemy.Node.Position + velocity * (flightSeconds - delaySeconds);
            var distanceFraction = distance / Path.Length();
            var missDistance = Vector3.Distance(_start + Path * distanceFraction, seenPosition);
            if (missDistance < minMissDistance && missDistance < distance * MaxMissFraction)
            {
                minMissDistance = missDistance;
                targetMovement = velocity * delaySeconds / distanceFraction;
            }
        }
        return targetPoint + targetMovement;
    }
}
