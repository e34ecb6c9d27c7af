namespace Fenwaith.Game;

/// <summary>Detects walls, vehicles, lava and steep slopes around a bot's vehicle.</summary>
internal sealed class ObstacleSensor
{
    private const float CheckStepMetres = 2.5f; // between two points that are checked for obstacles
    private const float MaxHeightOnGround = 1.5f, MaxHeightInFlight = 5; // higher vehicles are on a bridge or over a cliff
    private const float MinNormalY = 0.86f; // slopes whose normal has a lower Y than this are too steep to drive up
    private const float MaxRiseMetres = 1; // steep ground is no obstacle if it rises less than this above the vehicle

    // At each point, three overlapping spheres side by side cover the hull. Sizes as fractions of half the hull's width
    private const float SphereRadiusFraction = 0.62f, SphereSpacingFraction = 0.55f;

    private static readonly int _obstacleLayerMask = ~(1 << GameLayers.WheelCollider); // all layers that stop a hull

    private readonly List<Collider> _nearbyColliders = [];
    private readonly VehicleController _vehicle;
    private readonly Terrain? _terrain;
    private readonly Pathfinder? _pathfinder;
    private readonly bool _isFlying;
    private readonly float _undersideHeight = 0.6f; // lower obstacles pass below the hull

    /// <param name="pathfinder">Knows where there is lava. Null on maps without bots.</param>
    public ObstacleSensor(VehicleController vehicle, Terrain? terrain, Pathfinder? pathfinder)
    {
        _vehicle = vehicle;
        _terrain = terrain;
        _pathfinder = pathfinder;
        _isFlying = vehicle.Drive is FlightParameters;
        // Without a hull collider, the default size applies.
        if (vehicle.Node.Find(vehicle.NodeNames.HullCollider)?.Get<Collider>() is { } hull)
        {
            HalfWidth = hull.Shape.Size.X / 2;
            _undersideHeight = hull.Node.LocalPosition.Y - hull.Shape.Size.Y / 2;
        }
    }

    public float HalfWidth { get; } = 1.7f;
    private float SphereRadius => HalfWidth * SphereRadiusFraction;

    /// <summary>Metres that the vehicle can drive in a direction without hitting anything, up to a given distance.</summary>
    /// <param name="direction">Has a length of 1.</param>
    public float GetFreeDistance(Vector2 direction, float maxDistance)
    {
        var position = _vehicle.Node.Position;
        var forward = new Vector3(direction.X, 0, direction.Y);
        var freeDistance = GetDistanceToHazard(position, forward, maxDistance);
        var sideOffset = new Vector3(direction.Y, 0, -direction.X) * (HalfWidth * SphereSpacingFraction);
        var heightAboveTerrain = _terrain == null ? 0 : position.Y - _terrain.HeightAt(position);
        var isOnTerrain = heightAboveTerrain < (_isFlying ? MaxHeightInFlight : MaxHeightOnGround);

        for (var distance = CheckStepMetres; distance < freeDistance; distance += CheckStepMetres)
        {
            var checkedPosition = position + forward * distance;
            if (_terrain != null && isOnTerrain)
                checkedPosition.Y = _terrain.HeightAt(checkedPosition) + heightAboveTerrain;
            checkedPosition.Y += _undersideHeight + SphereRadius;

            var isBlocked = IsOccupied(checkedPosition)
                || IsOccupied(checkedPosition - sideOffset)
                || IsOccupied(checkedPosition + sideOffset);
            if (isBlocked) return distance;
        }
        return freeDistance;
    }

    /// <summary>Whether there is an obstacle at a position. Checks a sphere, because a ray would miss thin tree trunks.</summary>
    private bool IsOccupied(Vector3 position)
    {
        _nearbyColliders.Clear();
        Rays.OverlapSphere(position, SphereRadius, _obstacleLayerMask, _nearbyColliders);
        foreach (var collider in _nearbyColliders)
            if (!collider.IsVolume && collider is not Terrain && !_vehicle.Contains(collider.Node)) return true;
        return false;
    }

    /// <summary>Metres to the next steep slope or lava. Vehicles that fly or are already in lava ignore the lava.</summary>
    private float GetDistanceToHazard(Vector3 position, Vector3 forward, float maxDistance)
    {
        if (_terrain is not { } terrain || _pathfinder is not { } pathfinder) return maxDistance;
        var avoidsLava = !_isFlying && !pathfinder.IsLava(position);
        for (var distance = CheckStepMetres; distance < maxDistance; distance += CheckStepMetres)
        {
            var checkedPosition = position + forward * distance;
            var isSteep = terrain.NormalAt(checkedPosition).Y < MinNormalY
                && terrain.HeightAt(checkedPosition) > position.Y + MaxRiseMetres;
            if (isSteep || (avoidsLava && pathfinder.IsLava(checkedPosition))) return distance;
        }
        return maxDistance;
    }
}
