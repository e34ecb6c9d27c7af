using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows a battle between bots, with shells, hits, fires and wrecks.</summary>
public sealed class FirefightScene : SkirmishScene
{
    private static readonly Tank[] _models = [Tanks.Bertha, Tanks.Reaper, Tanks.Trident, Tanks.Hunter, Tanks.Seth];

    public override IEnumerator<Wait> Play()
    {
        Scenes.Root.Add(new Node("AIManager") { new AIManager() });
        yield return Wait.Frames(1);
        List<VehicleController> bots = [];
        for (var i = 0; i < 2 * _models.Length; i++)
        {
            var (isOurs, place) = (i % 2 == 0, (i / 2 - _models.Length / 2) * 13);
            var bot = AddVehicle(_models[i / 2], place, isOurs ? -20 : 20, isOurs ? 0 : 180, isMine: false);
            bot.isTeamA = isOurs;
            bots.Add(bot);
        }
        yield return Wait.Seconds(0.1);
        foreach (var bot in bots) Battlefield.Arm(bot, isAI: true);
        Begin([.. bots]);
        Look(Place(-18, -62) + new Vector3(0, 14, 0), Place(0, 8) + new Vector3(0, 1, 0));
        AIManager.Instance!.RefreshTankList(bots);
        AIManager.Instance.StartPlayers();
        for (var photo = 1; photo <= 8; photo++)
        {
            yield return Wait.Seconds(2.7);
            yield return Photograph($"{photo}");
        }
    }
}
