using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Checks every frame of a battle, and logs when the camera jumps or when other objects hide the player's vehicle.</summary>
internal sealed class CameraMonitor
{
    private const int PointCount = 40, FramesPerCheck = 6;

    /// <summary>Colliders this close to the player's vehicle, in metres, don't count as hiding it.</summary>
    private const float ContactDistance = 0.3f;

    /// <summary>The camera jumps if it moves by more than this within one frame, in metres relative to the vehicle.</summary>
    private const float MinCameraJump = 0.5f;

    /// <summary>If the vehicle moves by more than this many metres within one frame, the camera's jump doesn't count.</summary>
    private const float MinVehicleJump = 2;

    /// <summary>Vehicles below this opacity don't count as hiding the player's vehicle.</summary>
    private const float MinOpacity = 0.6f;

    /// <summary>Obstacles that the camera has made at least this transparent (0 to 1) don't count as hiding the vehicle.</summary>
    private const float MinTransparency = 0.5f;

    /// <summary>The camera only makes obstacles see-through if they are at least this far in front of the vehicle, in metres.</summary>
    private const float MinObstacleDistance = 0.5f;

    private readonly VehicleController _ownVehicle;
    private readonly Model _model;
    private readonly Vertex[] _checkedVertices;
    private Vector3 _lastVehiclePosition, _lastCameraOffset;
    private double _hiddenStartTime;
    private int _frameCount;
    private bool _hasLastPosition;

    public CameraMonitor(VehicleController ownVehicle)
    {
        _ownVehicle = ownVehicle;
        _model = ownVehicle.IntactModel!.Get<Model>()!;
        _checkedVertices = SampleFarthestPoints([.. _model.Mesh!.Vertices.Where(static vertex => !vertex.IsThin)]);
    }

    public double MonitoredSeconds { get; private set; }
    public int CheckCount { get; private set; }

    /// <summary>The number of checks in which less than half of the vehicle was visible.</summary>
    public int HiddenCount { get; private set; }
    public int JumpCount { get; private set; }

    /// <summary>The longest camera jump in metres.</summary>
    public double LongestJump { get; private set; }

    /// <summary>Checks the current frame. Has to be called after every frame.</summary>
    public void CheckFrame()
    {
        var (battle, camera) = (RoomBattle.Battle, Scenes.MainCamera!);
        var hasTeleported = _ownVehicle.Visibility.HasJustArrived;
        if (hasTeleported || _ownVehicle.IsDestroyed || battle.View.IsSniperActive || battle.playerCamera!.FollowedVehicle != _ownVehicle)
        {
            _hasLastPosition = false;
            return;
        }
        MonitoredSeconds += Clock.Delta;
        CheckForJump(camera.Node.Position);
        if (_frameCount++ % FramesPerCheck == 0) CheckVisibility(camera);
    }

    /// <summary>Detects camera jumps. Camera movement that the player causes by looking around doesn't count.</summary>
    private void CheckForJump(Vector3 cameraPosition)
    {
        var vehiclePosition = _ownVehicle.Node.Position;
        var cameraTarget = vehiclePosition + new Vector3(0, _ownVehicle.CameraTarget!.LocalPosition.Y, 0);
        var cameraOffset = Vector3.Transform(cameraPosition - cameraTarget,
            Quaternion.Conjugate(Rotations.LookAlong(ScriptedPlayer.AimDirection, Vector3.UnitY)));
        var jumpDistance = Vector3.Distance(cameraOffset, _lastCameraOffset);
        if (_hasLastPosition && jumpDistance > MinCameraJump && Vector3.Distance(vehiclePosition, _lastVehiclePosition) < MinVehicleJump)
        {
            JumpCount++;
            LongestJump = Math.Max(LongestJump, jumpDistance);
            LogEvent($"the camera jumps by {jumpDistance:0.0} m");
        }
        (_lastVehiclePosition, _lastCameraOffset, _hasLastPosition) = (vehiclePosition, cameraOffset, true);
    }

    private void CheckVisibility(Camera camera)
    {
        CheckCount++;
        string[] hidingObjects = [.. _checkedVertices.Select(vertex => FindHidingObject(GetPosition(vertex), camera)).OfType<string>()];
        if (hidingObjects.Length * 2 <= PointCount)
        {
            if (_hiddenStartTime > 0) LogEvent($"the vehicle is visible again after {Clock.Now - _hiddenStartTime:0.0} s");
            _hiddenStartTime = 0;
            return;
        }
        HiddenCount++;
        if (_hiddenStartTime > 0) return;
        _hiddenStartTime = Clock.Now;
        LogEvent($"{hidingObjects.Length} of {PointCount} points are hidden: {string.Join(", ", hidingObjects.Distinct())}");
    }

    private void LogEvent(string description)
    {
        var pitch = float.RadiansToDegrees(MathF.Asin(ScriptedPlayer.AimDirection.Y));
        var state = $"{Clock.Now:0.00} s, at {_ownVehicle.Node.Position:0.0}, looks up by {pitch:0} degrees";
        Log.Info($"{Scenes.Name}, {_ownVehicle.Node.Name}, {state}: {description}");
    }

    private Vector3 GetPosition(in Vertex vertex) => (_model.Joints?[vertex.Joint] ?? _model.Node).ToWorld(vertex.Position);

    /// <returns>The name of the object that hides this point of the vehicle from the player, or null if the point is visible.</returns>
    private string? FindHidingObject(Vector3 point, Camera camera)
    {
        if (!_model.IsEnabled) return "the camera is inside the vehicle";
        var viewPoint = camera.ToView(point);
        if (viewPoint.Z <= 0 || viewPoint.X is < 0 or > 1 || viewPoint.Y is < 0 or > 1) return "outside the screen";
        var cameraPosition = camera.Node.Position;
        var rayLength = Vector3.Distance(cameraPosition, point) - ContactDistance;
        foreach (var hit in Rays.RaycastAll(cameraPosition, point - cameraPosition, rayLength, GameLayers.RocketMask))
            if (IsOpaque(hit.Collider) && !IsSeeThrough(hit, viewPoint, camera)) return hit.Collider.Node.Name;
        return null;
    }

    private bool IsOpaque(Collider collider)
    {
        if (!GameLayers.StopsShells(collider)) return false;
        if (collider.Node.GetAbove<VehicleController>() is not { } vehicle) return true;
        if (vehicle == _ownVehicle || vehicle.Models.Opacity < MinOpacity) return false;
        return vehicle.IntactModel?.Get<Model>() is { IsEnabled: true };
    }

    /// <summary>Whether the hit lies within the circle in which the camera makes obstacles see-through.</summary>
    private static bool IsSeeThrough(in Hit hit, Vector3 viewPoint, Camera camera)
    {
        var area = camera.TargetSeeThrough;
        if (area.Transparency < MinTransparency || hit.Collider is Terrain || hit.Collider.Body != null) return false;
        var areaCentre = camera.ToView(area.Centre);
        var depth = camera.ToView(hit.Point).Z;
        if (depth > areaCentre.Z - MinObstacleDistance) return false;
        var radius = area.Radius / (2 * depth * MathF.Tan(float.DegreesToRadians(camera.FieldOfView / 2)));
        return new Vector2((viewPoint.X - areaCentre.X) * camera.Aspect, viewPoint.Y - areaCentre.Y).Length() < radius;
    }

    /// <summary>Picks points that are spread evenly over the vehicle: each is as far as possible from those already picked.</summary>
    private Vertex[] SampleFarthestPoints(Vertex[] vertices)
    {
        var positions = vertices.Select(vertex => GetPosition(vertex)).ToArray();
        var distances = positions.Select(position => Vector3.Distance(position, positions[0])).ToArray();
        var samples = new Vertex[PointCount];
        for (var i = 0; i < PointCount; i++)
        {
            var nextIndex = Array.IndexOf(distances, distances.Max());
            samples[i] = vertices[nextIndex];
            for (var j = 0; j < distances.Length; j++)
                distances[j] = Math.Min(distances[j], Vector3.Distance(positions[j], positions[nextIndex]));
        }
        return samples;
    }
}
