using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Shows flags and bases: from afar, in their normal position, on a vehicle, on a wreck, and as markers on the battle screen.
/// </summary>
public sealed class FlagsAndBasesScene : VisualScene
{
    private const int Jungle = 1, Volcano = 3;

    public override Node Build() => new("Stage");

    public override IEnumerator<Wait> Play()
    {
        var all =
            from map in new[] { Jungle, Volcano }
            from language in new[] { "en", StaticIdentifiers.RU_TRANS }
            select (map, language);
        foreach (var (map, language) in all)
        {
            UserSettings.Instance.Translation = language;
            Scenes.LoadOnTop(AppConstant.SceneGames[map]);
            yield return Wait.Seconds(0.1);
            var (home, goal) = (Portal(isEnemy: false).Node, Portal(isEnemy: true).Node);
            var own =
                AddVehicle(Tanks.Trident, home.Position - home.Forward * 34 + home.Right * 3, home, isOwn: true);
            var friend = AddVehicle(Tanks.Seth, home.Position - home.Forward * 18 - home.Right * 9, home);
            var enemy = AddVehicle(Tanks.Stinger, goal.Position + goal.Right * 60, goal, isEnemy: true);
            yield return Wait.Seconds(0.1);
            var battle = GameManager.Instance!;
            battle.StartOfflineGame();
            yield return Wait.Seconds(1);
            yield return Photograph($"{map}-{language}-01-start");
            yield return Wait.Seconds(4);
            yield return Photograph($"{map}-{language}-02-home");
            own.Node.Place(goal.Position - goal.Forward * 5 + new Vector3(0, 0.4f, 0), goal.Rotation);
            yield return Wait.Seconds(2);
            yield return Photograph($"{map}-{language}-03-taking");
            yield return Wait.Seconds(3);
            yield return Photograph($"{map}-{language}-04-taken");
            enemy.Node.Place(home.Position + new Vector3(0, 0.4f, 0), home.Rotation);
            yield return Wait.Seconds(5);
            own.Node.Place(home.Position - home.Forward * 20 + new Vector3(0, 0.4f, 0), home.Rotation);
            yield return Wait.Seconds(1);
            yield return Photograph($"{map}-{language}-05-enemy-at-home");
            battle.HitTankByHP(enemy.Node, 99999, friend.Node);
            yield return Wait.Seconds(4);
            yield return Photograph($"{map}-{language}-06-wreck");
            if (map == Jungle)
            {
                own.Node.Place(home.Position - home.Forward * 5 + new Vector3(0, 0.4f, 0), home.Rotation);
                yield return Wait.Seconds(2);
                yield return Photograph($"{map}-{language}-07-winning");
                yield return Wait.Seconds(3);
                battle.GameOverFromPropsChange(CtfManager.Instance!.CtfGameResult); // there is no server to report the result
                yield return Wait.Seconds(1);
                yield return Photograph($"{map}-{language}-08-won");
            }
            battle.Node.Parent!.Destroy();
            yield return Wait.Seconds(0.1);
        }
    }

    private static CtfPortal Portal(bool isEnemy)
    {
        var portals = new List<CtfPortal>();
        Scenes.Root.GetBelow(portals);
        return portals.Single(portal => portal.IsTeamA != isEnemy);
    }

    private static VehicleController AddVehicle(
        Tank model, Vector3 at, Node towards, bool isOwn = false, bool isEnemy = false)
    {
        at.Y = Terrain.Active!.HeightAt(at) + 0.3f;
        var vehicle = model.Make(at, towards.Rotation);
        vehicle.isMine = isOwn;
        vehicle.isTeamA = !isEnemy;
        return vehicle;
    }
}
