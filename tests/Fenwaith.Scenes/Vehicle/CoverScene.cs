using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>How the camera keeps the own vehicle in sight: behind trees, and with its back to a cliff.</summary>
public sealed class CoverScene : VisualScene
{
    private readonly Arctic _land = new();
    private readonly PlayerCamera _view = new();

    public override Node Build() => new("Cover")
    {
        _land.Build(), BattleEffects.Managers(), new Node("Camera") { new Camera { IsMain = true, FieldOfView = 50 }, _view, new ClearView() },
        new Node("GameManager") { new GameManager(), new QualityManager() }, BattleScreen.Build(_land.FromAbove),
    };

    public override IEnumerator<Wait> Play()
    {
        yield return Wait.Frames(2);
        foreach (var (name, metresAhead) in new[] { ("fir0", 5), ("fir1", 7), ("ice cliff1", 4) })
        {
            var at = Scenes.Find(name)!.Position;
            if (Rays.First(at + new Vector3(0, 3, 40), -Vector3.UnitZ, 40, Layers.Usual, out var front)) at.Z = front.Point.Z;
            at.Z += metresAhead;
            var vehicle = Library.Find<Template>(Tanks.Mosquito.TemplatePath)!.Make(at with { Y = Terrain.Active!.HeightAt(at) }, Quaternion.Identity).Get<VehicleController>()!;
            (vehicle.isMine, vehicle.isTeamA) = (true, true);
            yield return Wait.Frames(2);
            GameManager.Instance!.AddTankToPools(vehicle);
            GameManager.Instance.SetupMyTank(vehicle);
            GameGuiManager.Instance!.ActivateGunSight();
            yield return Wait.Seconds(1.5);
            yield return Photograph(name.Replace(' ', '-'));
            vehicle.Node.Destroy();
        }
    }
}
