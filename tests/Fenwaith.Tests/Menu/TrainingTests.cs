using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class TrainingTests
{
    [Fact]
    public void Whoever_reaches_all_lights_in_turn_is_paid_once_and_leads_back_to_the_hangar()
    {
        using var game = GameHost.Start(new GameOptions { Content = [typeof(Land).Assembly, typeof(AppConstant).Assembly] });
        BottomPanelController.StartTutorial();
        game.Advance(0.5);
        var (coins, training) = (UserSettings.Instance.Coins, TutorialManager.Instance!);
        var own = GameManager.Instance!.GetMyTankController()!;
        Assert.Contains(own.WeaponHubs, static hub => hub.weapon != null);

        GoTo(training.missions[2]); // not its turn yet
        Assert.Equal(TutorialMissionState.NotStarted, training.missions[2].stateMission);
        foreach (var mission in training.missions)
        {
            Assert.Equal(TutorialMissionState.Active, mission.stateMission);
            GoTo(mission);
            Assert.Equal(TutorialMissionState.Ended, mission.stateMission);
        }
        GoTo(training.missions[^1]);
        Assert.Equal(coins + training.bonus, UserSettings.Instance.Coins);

        game.Press(Key.Enter);
        game.Advance(0.1);
        game.Release(Key.Enter);
        game.Advance(3);
        Assert.Equal(AppConstant.SceneMainMenu, Scenes.Name);

        void GoTo(TutorialMission mission)
        {
            own.Node.Position = new(300, 60, 60); // far from all of them
            game.Advance(0.1);
            own.Node.Position = mission.Node.Position + new Vector3(0, 2, 0);
            game.Advance(0.2);
        }
    }
}
