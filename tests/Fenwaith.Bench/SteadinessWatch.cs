using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Checks every frame of a battle without a window, and logs what jitters or flashes.</summary>
internal sealed class SteadinessWatch : IPlatform
{
    /// <summary>Seconds. A marker that is shown for less time only flashes.</summary>
    private const double Readable = 0.15;

    /// <summary>
    /// Jitter in pixels from which it is logged. Beyond the second value a marker has moved to another side of the screen, which doesn't
    /// count.
    /// </summary>
    private const float Leap = 10, Elsewhere = 200;

    /// <summary>
    /// Distance in metres from the camera to the observed point on the ground, and between the points that are tracked there.
    /// </summary>
    private const float Ahead = 20, Apart = 10;

    private static readonly Vector3 _size = new(1280, 720, 0);

    private readonly Dictionary<object, Track> _tracks = [];
    private readonly List<Label> _texts = [];

    public double Seconds { get; private set; }

    /// <summary>How many markers disappeared right after they had appeared.</summary>
    public int Flashes { get; private set; }

    /// <summary>Jitter in pixels, per frame and kind of object.</summary>
    public Dictionary<string, List<double>> Swings { get; } = [];

    public void Show(Stage stage)
    {
        if (!RoomBattle.IsFighting()) return;
        Seconds += Clock.Delta;
        LookAtGround(Scenes.MainCamera!.Node);
        foreach (var vehicle in RoomBattle.Battle.GetAllTankControllers())
            if (vehicle is { IsGone: false, IsDestroyed: false, IsCulled: false, IsStopCulling: false }) LookAt(vehicle);
        LookAtSigns(GameGuiManager.Instance!);
        ForgetLost();
    }

    private void LookAtGround(Node eye)
    {
        var point = (eye.Position + eye.Forward * Ahead) / Apart;
        point = new Vector3(MathF.Round(point.X), 0, MathF.Round(point.Z)) * Apart;
        point.Y = Terrain.Active!.HeightAt(point);
        if (Pixel(point) is { } pixel) Note("ground", point, TrackOf(point).Follow(pixel));
    }

    private void LookAt(VehicleController vehicle)
    {
        var kind = vehicle.isMine ? "own" : TankManager.Instance.GetTank(vehicle.TankId).Kind.ToString();
        LookAtPart(kind, vehicle.Node, new(0, 1, 0));
        if (vehicle.GetJointGunBarrel() is { } gun) LookAtPart($"{kind}-gun", gun, new(0, 0, 2));
        if (vehicle.IsTankOutlined()) TrackOf(vehicle).Follow(default);
    }

    /// <summary>Measures the jitter of the part in the world, without that of the camera, which shows in the ground's.</summary>
    private void LookAtPart(string kind, Node part, Vector3 point)
    {
        var at = part.ToWorld(point);
        if (Pixel(at) is not { } pixel) return;
        if (TrackOf(part).Follow(at) is { } swing) Note(kind, part, Pixel(at + swing) - pixel);
    }

    private void LookAtSigns(GameGuiManager screen)
    {
        _texts.Clear();
        screen.OtmLayer!.GetBelow(_texts);
        screen.Node.Find("Marks")!.GetBelow(_texts);
        foreach (var text in _texts) LookAtSign(text);
        LookAtSign(screen.gameHudController.lockImage!.Get<Widget>()!);
    }

    private void LookAtSign(Widget sign)
    {
        if (sign.IsLive && sign.Color.A > 0) Note("signs", sign, TrackOf(sign).Follow(sign.Node.Position / Screen.Width * _size.X));
    }

    /// <returns>Null if the point is outside the screen.</returns>
    private static Vector3? Pixel(Vector3 place) =>
        Scenes.MainCamera!.ToView(place) is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 } seen ? seen * _size : null;

    private Track TrackOf(object thing) => _tracks.TryGetValue(thing, out var track) ? track : _tracks[thing] = new();

    private void Note(string kind, object thing, Vector3? swing)
    {
        if (swing?.Length() is not { } pixels || pixels > Elsewhere) return;
        if (!Swings.TryGetValue(kind, out var swings)) Swings[kind] = swings = [];
        swings.Add(pixels);
        if (pixels > Leap) Tell(thing, $"leaps by {pixels:0} pixels");
    }

    private void ForgetLost()
    {
        var hasFlashed = false;
        foreach (var (thing, track) in _tracks)
        {
            if (track.SeenAt == Clock.Now) continue;
            _tracks.Remove(thing);
            if (thing is not Component || track.SeenAt - track.Since > Readable) continue;
            hasFlashed = true;
            Tell(thing, "flashes up");
        }
        if (hasFlashed) Flashes++;
    }

    private static void Tell(object thing, string what) =>
        Log.Info($"{Scenes.Name}, {Clock.Now:0.00} s, {1 / Clock.Delta:0} frames a second: {(thing as Component)?.Node ?? thing} {what}");

    void IPlatform.Open(int width, int height) { }
    void IPlatform.Read(GameHost game) { }
    byte[] IPlatform.Photo() => [];
    void IDisposable.Dispose() { }

    /// <summary>The path of an object for as long as it is visible.</summary>
    private sealed class Track
    {
        private Vector3 _at, _way, _change;
        private int _pictures;

        public double Since { get; } = Clock.Now;
        public double SeenAt { get; private set; }

        /// <returns>The jitter: a change of speed that is immediately reversed. Null while the object stands still.</returns>
        public Vector3? Follow(Vector3 at)
        {
            var way = at - _at;
            var change = way - _way;
            var isMoving = ++_pictures > 3 && (way != default || _way != default);
            var swing = Vector3.Dot(change, _change) >= 0 ? default : change.Length() < _change.Length() ? change : _change;
            (_at, _way, _change, SeenAt) = (at, way, change, Clock.Now);
            return isMoving ? swing : null;
        }
    }
}
