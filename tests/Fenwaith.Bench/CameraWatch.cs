using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Looks at every frame of a battle, and tells where its camera loses the own vehicle or leaps.</summary>
internal sealed class CameraWatch
{
    private const int Points = 40, LooksEvery = 6;

    /// <summary>Metres between a point of the vehicle and what touches it there.</summary>
    private const float Touch = 0.3f;

    /// <summary>Metres in one frame, beside the vehicle's own way. Farther than the next ones the vehicle itself jumps.</summary>
    private const float Leap = 0.5f, Jump = 2;

    /// <summary>What is clearer than that hides nothing.</summary>
    private const float Glass = 0.6f, Open = 0.5f;

    private readonly VehicleController _own;
    private readonly Model _body;
    private readonly Corner[] _points;
    private Vector3 _wasAt, _eyeWas;
    private double _hiddenSince;
    private int _frame;
    private bool _isKnown;

    public CameraWatch(VehicleController own)
    {
        _own = own;
        _body = own.lod0_tank!.Get<Model>()!;
        _points = Spread([.. _body.Mesh!.Corners.Where(static corner => corner.Thin == 0)]);
    }

    public double Seconds { get; private set; }
    public int Looks { get; private set; }

    /// <summary>Looks that saw less than half of the vehicle.</summary>
    public int Hidden { get; private set; }
    public int Leaps { get; private set; }

    /// <summary>Metres.</summary>
    public double LongestLeap { get; private set; }

    /// <summary>Called after every frame.</summary>
    public void Look()
    {
        var (battle, camera) = (RoomBattle.Battle, Scenes.MainCamera!);
        var isJumping = _own.IsStopCulling; // through a portal
        if (isJumping || _own.IsDestroyed || battle.IsActiveSniper || battle.playerCamera!.Followed != _own)
        {
            _isKnown = false;
            return;
        }
        Seconds += Clock.Delta;
        LookForLeap(camera.Node.Position);
        if (_frame++ % LooksEvery == 0) LookForVehicle(camera);
    }

    /// <summary>As the player sees it: what his own turn of the view explains is no leap.</summary>
    private void LookForLeap(Vector3 eye)
    {
        var at = _own.Node.Position;
        var middle = at + new Vector3(0, _own.CameraTarget!.LocalPosition.Y, 0);
        var seen = Vector3.Transform(eye - middle, Quaternion.Conjugate(Turns.Looking(ScriptedPlayer.Aim, Vector3.UnitY)));
        var leap = Vector3.Distance(seen, _eyeWas);
        if (_isKnown && leap > Leap && Vector3.Distance(at, _wasAt) < Jump)
        {
            Leaps++;
            LongestLeap = Math.Max(LongestLeap, leap);
            Tell($"the eye leaps by {leap:0.0} m");
        }
        (_wasAt, _eyeWas, _isKnown) = (at, seen, true);
    }

    private void LookForVehicle(Camera camera)
    {
        Looks++;
        string[] hiders = [.. _points.Select(corner => HiderOf(PlaceOf(corner), camera)).OfType<string>()];
        if (hiders.Length * 2 <= Points)
        {
            if (_hiddenSince > 0) Tell($"it is seen again after {Clock.Now - _hiddenSince:0.0} s");
            _hiddenSince = 0;
            return;
        }
        Hidden++;
        if (_hiddenSince > 0) return;
        _hiddenSince = Clock.Now;
        Tell($"{hiders.Length} of {Points} points are lost: {string.Join(", ", hiders.Distinct())}");
    }

    private void Tell(string what)
    {
        var up = float.RadiansToDegrees(MathF.Asin(ScriptedPlayer.Aim.Y));
        Log.Info($"{Scenes.Name}, {_own.Node.Name}, {Clock.Now:0.00} s, at {_own.Node.Position:0.0}, looks up by {up:0} degrees: {what}");
    }

    private Vector3 PlaceOf(in Corner corner) => (_body.Joints?[corner.Joint] ?? _body.Node).ToWorld(corner.Position);

    /// <returns>None where the player sees that point of his vehicle.</returns>
    private string? HiderOf(Vector3 point, Camera camera)
    {
        if (!_body.IsEnabled) return "the eye is in it";
        var view = camera.ToView(point);
        if (view.Z <= 0 || view.X is < 0 or > 1 || view.Y is < 0 or > 1) return "outside the picture";
        var eye = camera.Node.Position;
        foreach (var hit in Rays.All(eye, point - eye, Vector3.Distance(eye, point) - Touch, GameLayerUtils.GetRocketRaycastLayerMask()))
            if (IsOpaque(hit.Collider) && !IsGlass(hit, view, camera)) return hit.Collider.Node.Name;
        return null;
    }

    private bool IsOpaque(Collider thing)
    {
        if (!GameLayerUtils.IsInTheWay(thing)) return false;
        if (thing.Node.GetAbove<VehicleController>() is not { } vehicle) return true;
        return vehicle != _own && vehicle.Opacity >= Glass && vehicle.lod0_tank?.Get<Model>() is { IsEnabled: true };
    }

    /// <summary>Whether it stands before the round window that the camera opens.</summary>
    private static bool IsGlass(in Hit hit, Vector3 view, Camera camera)
    {
        var window = camera.Unveiled;
        if (window.Openness < Open || hit.Collider is Terrain || hit.Collider.Body != null) return false;
        var middle = camera.ToView(window.Middle);
        var depth = camera.ToView(hit.Point).Z;
        if (depth > middle.Z - Open) return false;
        var radius = window.Radius / (2 * depth * MathF.Tan(float.DegreesToRadians(camera.FieldOfView / 2)));
        return new Vector2((view.X - middle.X) * camera.Aspect, view.Y - middle.Y).Length() < radius;
    }

    /// <summary>Each is as far from those before it as can be.</summary>
    private Corner[] Spread(Corner[] corners)
    {
        var places = corners.Select(corner => PlaceOf(corner)).ToArray();
        var room = places.Select(place => Vector3.Distance(place, places[0])).ToArray();
        var chosen = new Corner[Points];
        for (var i = 0; i < Points; i++)
        {
            var next = Array.IndexOf(room, room.Max());
            chosen[i] = corners[next];
            for (var j = 0; j < room.Length; j++) room[j] = Math.Min(room[j], Vector3.Distance(places[j], places[next]));
        }
        return chosen;
    }
}
