using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Checks every frame of a battle without drawing it, and logs objects that jitter and markers that only flash up.</summary>
internal sealed class JitterMonitor : IPlatform
{
    /// <summary>A marker that is visible for less than this time, in seconds, counts as a flash.</summary>
    private const double MinVisibleSeconds = 0.15;

    /// <summary>Movements of at least this many pixels are written to the log.</summary>
    private const float MinLoggedJitter = 10;

    /// <summary>Larger movements, in pixels, aren't jitter: the marker has moved to another side of the screen.</summary>
    private const float MaxJitter = 200;

    /// <summary>Distance in metres from the camera to the point on the ground whose jitter is measured.</summary>
    private const float GroundPointDistance = 20;

    /// <summary>The measured points on the ground lie on a grid with this spacing in metres.</summary>
    private const float GroundPointSpacing = 10;

    private static readonly Vector3 _screenSize = new(1280, 720, 0);

    private readonly Dictionary<object, MovementTracker> _trackers = [];
    private readonly List<Label> _labels = [];

    public double MonitoredSeconds { get; private set; }

    /// <summary>The number of frames in which a marker disappeared right after it had appeared.</summary>
    public int FlashCount { get; private set; }

    /// <summary>The jitter in pixels that was measured in each frame, by kind of object.</summary>
    public Dictionary<string, List<double>> JitterByKind { get; } = [];

    public void Draw(Stage stage)
    {
        if (!RoomBattle.IsFighting()) return;
        MonitoredSeconds += Clock.Delta;
        TrackGround(Scenes.MainCamera!.Node);
        foreach (var vehicle in RoomBattle.Battle.Vehicles.All)
        {
            var isVisible = vehicle is { IsGone: false, IsDestroyed: false, IsCulled: false };
            if (isVisible && !vehicle.Visibility.HasJustArrived) TrackVehicle(vehicle);
        }
        TrackMarkers(GameGuiManager.Instance!);
        RemoveInvisible();
    }

    private void TrackGround(Node cameraNode)
    {
        var point = (cameraNode.Position + cameraNode.Forward * GroundPointDistance) / GroundPointSpacing;
        point = new Vector3(MathF.Round(point.X), 0, MathF.Round(point.Z)) * GroundPointSpacing;
        point.Y = Terrain.Active!.HeightAt(point);
        if (ToPixels(point) is { } pixel) AddJitter("ground", point, GetTracker(point).MeasureJitter(pixel));
    }

    private void TrackVehicle(VehicleController vehicle)
    {
        var kind = vehicle.isMine ? "own" : Tanks.Get(vehicle.TankId).Kind.ToString();
        TrackPart(kind, vehicle.Node, new(0, 1, 0));
        if (vehicle.Joints.Barrel is { } gunBarrel) TrackPart($"{kind}-gun", gunBarrel, new(0, 0, 2));
        if (vehicle.IsOutlined) GetTracker(vehicle).MeasureJitter(default);
    }

    /// <summary>
    /// Measures the jitter of a vehicle part in the world, and converts it to pixels. The camera's own jitter is measured separately.
    /// </summary>
    private void TrackPart(string kind, Node part, Vector3 localPosition)
    {
        var position = part.ToWorld(localPosition);
        if (ToPixels(position) is not { } pixel) return;
        if (GetTracker(part).MeasureJitter(position) is { } jitter) AddJitter(kind, part, ToPixels(position + jitter) - pixel);
    }

    private void TrackMarkers(GameGuiManager gui)
    {
        _labels.Clear();
        gui.LabelLayer.GetBelow(_labels);
        gui.Node.Find("Marks")!.GetBelow(_labels);
        foreach (var label in _labels) TrackMarker(label);
        TrackMarker(gui.ControlPanel.lockImage.Get<Widget>()!);
    }

    private void TrackMarker(Widget marker)
    {
        if (marker.IsLive && marker.Color.A > 0)
            AddJitter("signs", marker, GetTracker(marker).MeasureJitter(marker.Node.Position / Screen.Width * _screenSize.X));
    }

    /// <returns>The point's position on the screen in pixels, or null if it is outside the screen.</returns>
    private static Vector3? ToPixels(Vector3 position) =>
        Scenes.MainCamera!.ToView(position) is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 } viewPoint ? viewPoint * _screenSize : null;

    private MovementTracker GetTracker(object trackedObject) =>
        _trackers.TryGetValue(trackedObject, out var tracker) ? tracker : _trackers[trackedObject] = new();

    private void AddJitter(string kind, object trackedObject, Vector3? jitter)
    {
        if (jitter?.Length() is not { } pixels || pixels > MaxJitter) return;
        if (!JitterByKind.TryGetValue(kind, out var jitterValues)) JitterByKind[kind] = jitterValues = [];
        jitterValues.Add(pixels);
        if (pixels > MinLoggedJitter) LogEvent(trackedObject, $"jumps by {pixels:0} pixels");
    }

    private void RemoveInvisible()
    {
        var hasFlashed = false;
        foreach (var (trackedObject, tracker) in _trackers)
        {
            if (tracker.LastSeenTime == Clock.Now) continue;
            _trackers.Remove(trackedObject);
            if (trackedObject is not Component || tracker.LastSeenTime - tracker.FirstSeenTime > MinVisibleSeconds) continue;
            hasFlashed = true;
            LogEvent(trackedObject, "flashes");
        }
        if (hasFlashed) FlashCount++;
    }

    private static void LogEvent(object trackedObject, string description)
    {
        var name = (trackedObject as Component)?.Node ?? trackedObject;
        Log.Info($"{Scenes.Name}, {Clock.Now:0.00} s, {1 / Clock.Delta:0} frames per second: {name} {description}");
    }

    void IPlatform.Open(int width, int height) { }
    void IPlatform.FinishFrame(GameHost game) { }
    byte[] IPlatform.TakeScreenshot() => [];
    void IDisposable.Dispose() { }

    /// <summary>Follows the movement of an object for as long as it is visible.</summary>
    private sealed class MovementTracker
    {
        private Vector3 _position, _velocity, _acceleration;
        private int _frameCount;

        public double FirstSeenTime { get; } = Clock.Now;
        public double LastSeenTime { get; private set; }

        /// <returns>The jitter: a change of velocity that is reversed in the next frame. Null while the object stands still.</returns>
        public Vector3? MeasureJitter(Vector3 position)
        {
            var velocity = position - _position;
            var acceleration = velocity - _velocity;
            var isMoving = ++_frameCount > 3 && (velocity != default || _velocity != default);
            var jitter = Vector3.Dot(acceleration, _acceleration) >= 0
                ? default
                : acceleration.Length() < _acceleration.Length() ? acceleration : _acceleration;
            (_position, _velocity, _acceleration, LastSeenTime) = (position, velocity, acceleration, Clock.Now);
            return isMoving ? jitter : null;
        }
    }
}
