using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>A battle without a server on level ground, with the vehicles that a test brings.</summary>
internal sealed class Battlefield : IDisposable
{
    public const double Step = 0.02;

    private readonly GameHost _game = GameHost.Start(new GameOptions { Content = [typeof(Land).Assembly, typeof(StillToCome).Assembly] });

    public Battlefield(Func<float, float, float>? height = null)
    {
        Ground = Yard.Ground(height ?? (static (_, _) => 5));
        Scenes.Root.Add(new Node("GameManager") { new GameManager() });
    }

    public Terrain Ground { get; }
    public GameManager Battle => GameManager.Instance!;

    public VehicleController Bring(Tank model, float x = 500, float z = 150, bool isMine = true, bool isTeamA = true)
    {
        var vehicle = Library.Find<Template>(model.TemplatePath)!.Make(new(x, Ground.HeightAt(new(x, 0, z)), z), Quaternion.Identity).Get<VehicleController>()!;
        (vehicle.isMine, vehicle.isTeamA) = (isMine, isTeamA);
        return vehicle;
    }

    /// <summary>Registers them and lets them settle.</summary>
    public void Begin(params ReadOnlySpan<VehicleController> vehicles)
    {
        Advance(0.1);
        foreach (var vehicle in vehicles) Battle.AddTankToPools(vehicle);
        Battle.StartTheGame();
        Advance(1);
    }

    public void Drive(double seconds, float accel, float steer = 0)
    {
        Hold(Key.W, accel > 0);
        Hold(Key.S, accel < 0);
        Hold(Key.D, steer > 0);
        Hold(Key.A, steer < 0);
        Advance(seconds);
    }

    private void Hold(Key key, bool isDown)
    {
        if (isDown) _game.Press(key);
        else _game.Release(key);
    }

    public void Advance(double seconds) => _game.Advance(seconds, Step);
    public void Dispose() => _game.Dispose();
}
