using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows a battle between bots, with shells, hits, fires and wrecks.</summary>
public sealed class FirefightScene : SkirmishScene
{
    private static readonly Tank[] _vehicleModels = [Tanks.Bertha, Tanks.Reaper, Tanks.Trident, Tanks.Hunter, Tanks.Seth];

    public override IEnumerator<Wait> Play()
    {
        Scenes.Root.Add(new Node("AIManager") { new AIManager() });
        yield return Wait.ForFrames(1);
        List<VehicleController> bots = [];
        for (var i = 0; i < 2 * _vehicleModels.Length; i++)
        {
            var (isFriend, x) = (i % 2 == 0, (i / 2 - _vehicleModels.Length / 2) * 13);
            var bot = AddVehicle(_vehicleModels[i / 2], x, isFriend ? -20 : 20, isFriend ? 0 : 180, isMine: false);
            bot.isTeamA = isFriend;
            bots.Add(bot);
        }
        yield return Wait.ForSeconds(0.1);
        foreach (var bot in bots) Battlefield.EquipWeapons(bot, isAI: true);
        StartBattle([.. bots]);
        PlaceCamera(GetGroundPosition(-18, -62) + new Vector3(0, 14, 0), GetGroundPosition(0, 8) + new Vector3(0, 1, 0));
        AIManager.Instance!.SetVehicles(bots);
        AIManager.Instance.StartBots();
        for (var screenshotNumber = 1; screenshotNumber <= 8; screenshotNumber++)
        {
            yield return Wait.ForSeconds(2.7);
            yield return TakeScreenshot($"{screenshotNumber}");
        }
    }
}
