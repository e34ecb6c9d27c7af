using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Checks every frame of a battle, and logs when the camera jumps or when other objects hide the player's vehicle.</summary>
internal sealed class CameraMonitor
{
    private const int Points = 40, FramesPerCheck = 6;

    /// <summary>Colliders this close to the player's vehicle, in metres, don't count as hiding it.</summary>
    private const float Touch = 0.3f;

    /// <summary>The camera jumps if it moves by more than this within one frame, in metres relative to the vehicle.</summary>
    private const float MinCameraJump = 0.5f;

    /// <summary>
    /// If the vehicle itself moves by more than this within one frame, in metres, the camera has to follow, and its jump doesn't count.
    /// </summary>
    private const float MinVehicleJump = 2;

    /// <summary>Vehicles below this opacity don't count as hiding the player's vehicle.</summary>
    private const float MinOpacity = 0.6f;

    /// <summary>The camera's see-through circle only counts from this transparency, which ranges from 0 to 1.</summary>
    private const float MinTransparency = 0.5f;

    /// <summary>Obstacles only become see-through if they are at least this far in front of the circle's centre, in metres.</summary>
    private const float MinObstacleDistance = 0.5f;

    private readonly VehicleController _own;
    private readonly Model _body;
    private readonly Vertex[] _points;
    private Vector3 _lastVehiclePosition, _lastCameraOffset;
    private double _hiddenSince;
    private int _frame;
    private bool _hasLastPosition;

    public CameraMonitor(VehicleController own)
    {
        _own = own;
        _body = own.lod0_tank!.Get<Model>()!;
        _points = Spread([.. _body.Mesh!.Vertices.Where(static corner => corner.Thin == 0)]);
    }

    public double Seconds { get; private set; }
    public int Looks { get; private set; }

    /// <summary>The number of checks in which less than half of the vehicle was visible.</summary>
    public int Hidden { get; private set; }
    public int Jumps { get; private set; }

    /// <summary>The longest camera jump in metres.</summary>
    public double LongestJump { get; private set; }

    /// <summary>Checks the current frame. Has to be called after every frame.</summary>
    public void Look()
    {
        var (battle, camera) = (RoomBattle.Battle, Scenes.MainCamera!);
        var hasTeleported = _own.IsStopCulling;
        if (hasTeleported || _own.IsDestroyed || battle.IsActiveSniper || battle.playerCamera!.Followed != _own)
        {
            _hasLastPosition = false;
            return;
        }
        Seconds += Clock.Delta;
        CheckForJump(camera.Node.Position);
        if (_frame++ % FramesPerCheck == 0) CheckVisibility(camera);
    }

    /// <summary>Detects camera jumps. Camera movement that the player causes by looking around doesn't count.</summary>
    private void CheckForJump(Vector3 eye)
    {
        var at = _own.Node.Position;
        var middle = at + new Vector3(0, _own.CameraTarget!.LocalPosition.Y, 0);
        var seen = Vector3.Transform(eye - middle,
            Quaternion.Conjugate(Rotations.LookAlong(ScriptedPlayer.Aim, Vector3.UnitY)));
        var leap = Vector3.Distance(seen, _lastCameraOffset);
        if (_hasLastPosition && leap > MinCameraJump && Vector3.Distance(at, _lastVehiclePosition) < MinVehicleJump)
        {
            Jumps++;
            LongestJump = Math.Max(LongestJump, leap);
            Tell($"the camera jumps by {leap:0.0} m");
        }
        (_lastVehiclePosition, _lastCameraOffset, _hasLastPosition) = (at, seen, true);
    }

    private void CheckVisibility(Camera camera)
    {
        Looks++;
        string[] hiders = [.. _points.Select(corner => FindHidingObject(GetPosition(corner), camera)).OfType<string>()];
        if (hiders.Length * 2 <= Points)
        {
            if (_hiddenSince > 0) Tell($"the vehicle is visible again after {Clock.Now - _hiddenSince:0.0} s");
            _hiddenSince = 0;
            return;
        }
        Hidden++;
        if (_hiddenSince > 0) return;
        _hiddenSince = Clock.Now;
        Tell($"{hiders.Length} of {Points} points are hidden: {string.Join(", ", hiders.Distinct())}");
    }

    private void Tell(string what)
    {
        var up = float.RadiansToDegrees(MathF.Asin(ScriptedPlayer.Aim.Y));
        var state = $"{Clock.Now:0.00} s, at {_own.Node.Position:0.0}, looks up by {up:0} degrees";
        Log.Info($"{Scenes.Name}, {_own.Node.Name}, {state}: {what}");
    }

    private Vector3 GetPosition(in Vertex corner) => (_body.Joints?[corner.Joint] ?? _body.Node).ToWorld(corner.Position);

    /// <returns>The name of the object that hides this point of the vehicle from the player, or null if the point is visible.</returns>
    private string? FindHidingObject(Vector3 point, Camera camera)
    {
        if (!_body.IsEnabled) return "the camera is inside the vehicle";
        var view = camera.ToView(point);
        if (view.Z <= 0 || view.X is < 0 or > 1 || view.Y is < 0 or > 1) return "outside the screen";
        var eye = camera.Node.Position;
        var distance = Vector3.Distance(eye, point) - Touch;
        foreach (var hit in Rays.RaycastAll(eye, point - eye, distance, GameLayerUtils.GetRocketRaycastLayerMask()))
            if (IsOpaque(hit.Collider) && !IsSeeThrough(hit, view, camera)) return hit.Collider.Node.Name;
        return null;
    }

    private bool IsOpaque(Collider thing)
    {
        if (!GameLayerUtils.StopsShells(thing)) return false;
        if (thing.Node.GetAbove<VehicleController>() is not { } vehicle) return true;
        return vehicle != _own && vehicle.Opacity >= MinOpacity && vehicle.lod0_tank?.Get<Model>() is { IsEnabled: true };
    }

    /// <summary>Whether the hit lies within the circle in which the camera makes obstacles see-through.</summary>
    private static bool IsSeeThrough(in Hit hit, Vector3 view, Camera camera)
    {
        var window = camera.TargetSeeThrough;
        if (window.Openness < MinTransparency || hit.Collider is Terrain || hit.Collider.Body != null) return false;
        var middle = camera.ToView(window.Middle);
        var depth = camera.ToView(hit.Point).Z;
        if (depth > middle.Z - MinObstacleDistance) return false;
        var radius = window.Radius / (2 * depth * MathF.Tan(float.DegreesToRadians(camera.FieldOfView / 2)));
        return new Vector2((view.X - middle.X) * camera.Aspect, view.Y - middle.Y).Length() < radius;
    }

    /// <summary>Picks points that are spread evenly over the vehicle: each is as far as possible from those already picked.</summary>
    private Vertex[] Spread(Vertex[] corners)
    {
        var places = corners.Select(corner => GetPosition(corner)).ToArray();
        var room = places.Select(place => Vector3.Distance(place, places[0])).ToArray();
        var chosen = new Vertex[Points];
        for (var i = 0; i < Points; i++)
        {
            var next = Array.IndexOf(room, room.Max());
            chosen[i] = corners[next];
            for (var j = 0; j < room.Length; j++)
                room[j] = Math.Min(room[j], Vector3.Distance(places[j], places[next]));
        }
        return chosen;
    }
}
