using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Shows flags and bases: from afar, in their normal position, on a vehicle, on a wreck, and as markers on the battle screen.
/// </summary>
public sealed class FlagsAndBasesScene : VisualScene
{
    private const int JungleMapIndex = 1, VolcanoMapIndex = 3;

    public override Node Build() => new("Stage");

    public override IEnumerator<Wait> Play()
    {
        var mapsAndLanguages =
            from mapIndex in new[] { JungleMapIndex, VolcanoMapIndex }
            from language in new[] { "en", StaticIdentifiers.RU_TRANS }
            select (mapIndex, language);
        foreach (var (mapIndex, language) in mapsAndLanguages)
        {
            UserSettings.Instance.Translation = language;
            Scenes.LoadOnTop(AppConstant.SceneGames[mapIndex]);
            yield return Wait.ForSeconds(0.1);
            var (ownPortal, enemyPortal) = (FindPortal(isEnemy: false).Node, FindPortal(isEnemy: true).Node);
            var ownVehicle =
                AddVehicle(Tanks.Trident, ownPortal.Position - ownPortal.Forward * 34 + ownPortal.Right * 3, ownPortal, isOwnVehicle: true);
            var friend = AddVehicle(Tanks.Seth, ownPortal.Position - ownPortal.Forward * 18 - ownPortal.Right * 9, ownPortal);
            var enemy = AddVehicle(Tanks.Stinger, enemyPortal.Position + enemyPortal.Right * 60, enemyPortal, isEnemy: true);
            yield return Wait.ForSeconds(0.1);
            var battle = GameManager.Instance!;
            battle.StartOfflineGame();
            yield return Wait.ForSeconds(1);
            yield return TakeScreenshot($"{mapIndex}-{language}-01-start");
            yield return Wait.ForSeconds(4);
            yield return TakeScreenshot($"{mapIndex}-{language}-02-home");
            ownVehicle.Node.Place(enemyPortal.Position - enemyPortal.Forward * 5 + new Vector3(0, 0.4f, 0), enemyPortal.Rotation);
            yield return Wait.ForSeconds(2);
            yield return TakeScreenshot($"{mapIndex}-{language}-03-taking");
            yield return Wait.ForSeconds(3);
            yield return TakeScreenshot($"{mapIndex}-{language}-04-taken");
            enemy.Node.Place(ownPortal.Position + new Vector3(0, 0.4f, 0), ownPortal.Rotation);
            yield return Wait.ForSeconds(5);
            ownVehicle.Node.Place(ownPortal.Position - ownPortal.Forward * 20 + new Vector3(0, 0.4f, 0), ownPortal.Rotation);
            yield return Wait.ForSeconds(1);
            yield return TakeScreenshot($"{mapIndex}-{language}-05-enemy-at-home");
            battle.Damage.Hit(enemy.Node, 99999, friend.Node);
            yield return Wait.ForSeconds(4);
            yield return TakeScreenshot($"{mapIndex}-{language}-06-wreck");
            if (mapIndex == JungleMapIndex)
            {
                ownVehicle.Node.Place(ownPortal.Position - ownPortal.Forward * 5 + new Vector3(0, 0.4f, 0), ownPortal.Rotation);
                yield return Wait.ForSeconds(2);
                yield return TakeScreenshot($"{mapIndex}-{language}-07-winning");
                yield return Wait.ForSeconds(3);
                battle.End.Finish(CtfManager.Instance!.CtfGameResult); // without a server, the scene ends the battle
                yield return Wait.ForSeconds(1);
                yield return TakeScreenshot($"{mapIndex}-{language}-08-won");
            }
            battle.Node.Parent!.Destroy();
            yield return Wait.ForSeconds(0.1);
        }
    }

    private static CtfPortal FindPortal(bool isEnemy)
    {
        var portals = new List<CtfPortal>();
        Scenes.Root.GetBelow(portals);
        return portals.Single(portal => portal.IsTeamA != isEnemy);
    }

    private static VehicleController AddVehicle(
        Tank model, Vector3 position, Node alignedWith, bool isOwnVehicle = false, bool isEnemy = false)
    {
        position.Y = Terrain.Active!.HeightAt(position) + 0.3f;
        var vehicle = model.CreateVehicle(position, alignedWith.Rotation);
        vehicle.isMine = isOwnVehicle;
        vehicle.isTeamA = !isEnemy;
        return vehicle;
    }
}
