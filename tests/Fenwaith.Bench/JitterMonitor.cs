using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Checks every frame of a battle without drawing it, and logs objects that jitter and markers that only flash up.</summary>
internal sealed class JitterMonitor : IPlatform
{
    /// <summary>A marker that is visible for less than this time, in seconds, counts as a flash.</summary>
    private const double MinVisibleSeconds = 0.15;

    /// <summary>Movements of at least this many pixels are written to the log.</summary>
    private const float LoggedJitter = 10;

    /// <summary>Larger movements, in pixels, aren't jitter: the marker has moved to another side of the screen.</summary>
    private const float MaxJitter = 200;

    /// <summary>Distance in metres from the camera to the point on the ground whose jitter is measured.</summary>
    private const float GroundPointDistance = 20;

    /// <summary>The measured points on the ground lie on a grid with this spacing in metres.</summary>
    private const float GroundPointSpacing = 10;

    private static readonly Vector3 _screenSize = new(1280, 720, 0);

    private readonly Dictionary<object, Track> _tracks = [];
    private readonly List<Label> _texts = [];

    public double Seconds { get; private set; }

    /// <summary>The number of frames in which a marker disappeared right after it had appeared.</summary>
    public int FlashCount { get; private set; }

    /// <summary>The jitter in pixels that was measured in each frame, by kind of object.</summary>
    public Dictionary<string, List<double>> JitterByKind { get; } = [];

    public void Show(Stage stage)
    {
        if (!RoomBattle.IsFighting()) return;
        Seconds += Clock.Delta;
        TrackGround(Scenes.MainCamera!.Node);
        foreach (var vehicle in RoomBattle.Battle.GetAllTankControllers())
            if (vehicle is { IsGone: false, IsDestroyed: false, IsCulled: false, IsStopCulling: false }) TrackVehicle(vehicle);
        TrackMarkers(GameGuiManager.Instance!);
        RemoveInvisible();
    }

    private void TrackGround(Node eye)
    {
        var point = (eye.Position + eye.Forward * GroundPointDistance) / GroundPointSpacing;
        point = new Vector3(MathF.Round(point.X), 0, MathF.Round(point.Z)) * GroundPointSpacing;
        point.Y = Terrain.Active!.HeightAt(point);
        if (Pixel(point) is { } pixel) Note("ground", point, GetTrack(point).Follow(pixel));
    }

    private void TrackVehicle(VehicleController vehicle)
    {
        var kind = vehicle.isMine ? "own" : TankManager.Instance.GetTank(vehicle.TankId).Kind.ToString();
        TrackPart(kind, vehicle.Node, new(0, 1, 0));
        if (vehicle.GetJointGunBarrel() is { } gun) TrackPart($"{kind}-gun", gun, new(0, 0, 2));
        if (vehicle.IsTankOutlined()) GetTrack(vehicle).Follow(default);
    }

    /// <summary>
    /// Measures the jitter of a vehicle part in the world, and converts it to pixels. Movements of the camera don't count, because they are
    /// measured on the ground.
    /// </summary>
    private void TrackPart(string kind, Node part, Vector3 point)
    {
        var at = part.ToWorld(point);
        if (Pixel(at) is not { } pixel) return;
        if (GetTrack(part).Follow(at) is { } swing) Note(kind, part, Pixel(at + swing) - pixel);
    }

    private void TrackMarkers(GameGuiManager screen)
    {
        _texts.Clear();
        screen.OtmLayer!.GetBelow(_texts);
        screen.Node.Find("Marks")!.GetBelow(_texts);
        foreach (var text in _texts) TrackMarker(text);
        TrackMarker(screen.gameHudController.lockImage!.Get<Widget>()!);
    }

    private void TrackMarker(Widget sign)
    {
        if (sign.IsLive && sign.Color.A > 0)
            Note("signs", sign, GetTrack(sign).Follow(sign.Node.Position / Screen.Width * _screenSize.X));
    }

    /// <returns>The point's position on the screen in pixels, or null if it is outside the screen.</returns>
    private static Vector3? Pixel(Vector3 place) =>
        Scenes.MainCamera!.ToView(place) is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 } seen ? seen * _screenSize : null;

    private Track GetTrack(object thing) =>
        _tracks.TryGetValue(thing, out var track) ? track : _tracks[thing] = new();

    private void Note(string kind, object thing, Vector3? swing)
    {
        if (swing?.Length() is not { } pixels || pixels > MaxJitter) return;
        if (!JitterByKind.TryGetValue(kind, out var swings)) JitterByKind[kind] = swings = [];
        swings.Add(pixels);
        if (pixels > LoggedJitter) Tell(thing, $"jumps by {pixels:0} pixels");
    }

    private void RemoveInvisible()
    {
        var hasFlashed = false;
        foreach (var (thing, track) in _tracks)
        {
            if (track.LastSeenAt == Clock.Now) continue;
            _tracks.Remove(thing);
            if (thing is not Component || track.LastSeenAt - track.Since > MinVisibleSeconds) continue;
            hasFlashed = true;
            Tell(thing, "flashes");
        }
        if (hasFlashed) FlashCount++;
    }

    private static void Tell(object thing, string what)
    {
        var name = (thing as Component)?.Node ?? thing;
        Log.Info($"{Scenes.Name}, {Clock.Now:0.00} s, {1 / Clock.Delta:0} frames per second: {name} {what}");
    }

    void IPlatform.Open(int width, int height) { }
    void IPlatform.ReadInput(GameHost game) { }
    byte[] IPlatform.TakeScreenshot() => [];
    void IDisposable.Dispose() { }

    /// <summary>Follows the movement of an object for as long as it is visible.</summary>
    private sealed class Track
    {
        private Vector3 _position, _velocity, _change;
        private int _frameCount;

        public double Since { get; } = Clock.Now;
        public double LastSeenAt { get; private set; }

        /// <returns>The jitter: a change of velocity that is reversed in the next frame. Null while the object stands still.</returns>
        public Vector3? Follow(Vector3 at)
        {
            var way = at - _position;
            var change = way - _velocity;
            var isMoving = ++_frameCount > 3 && (way != default || _velocity != default);
            var swing = Vector3.Dot(change, _change) >= 0
                ? default
                : change.Length() < _change.Length() ? change : _change;
            (_position, _velocity, _change, LastSeenAt) = (at, way, change, Clock.Now);
            return isMoving ? swing : null;
        }
    }
}
