namespace Fenwaith.Content;

/// <summary>What the battle has come to and what it has earned.</summary>
public static class ResultsScreen
{
    [Scene(AppConstant.SceneGameResults)]
    internal static Node Build()
    {
        var (stats, own, controller) = (GameStats.Instance, GameStats.Instance.GetMyPlayerStats(), new PlainResults());
        var (title, color) = stats.GameResult switch
        {
            GameResultEnum.Victory => (Words.Victory, Theme.Good),
            GameResultEnum.Defeat => (Words.Defeat, Theme.Bad),
            GameResultEnum.Draw => (Words.Draw, Theme.Text),
            GameResultEnum.NetError => (Words.LostConnection, Theme.Soft),
            _ => (Words.BattleLeft, Theme.Soft),
        };
        var panel = Kit.Column(
            Kit.Text(title, Theme.Huge, color, FontWeight.Bold, side: 0), Kit.Space(10),
            Line(Words.Destroyed, own.Kills), Line(Words.Damage, own.Damage), Line(Words.Hits, own.Hits),
            Line(Words.Experience, own.XP), Line(Words.Coins, own.TotalCoins, Theme.Coin), Line(Words.Gold, own.Gold, Theme.Gold), Kit.Space(10),
            Windows.Answers(Buttons.Quiet(Words.QuitTheGame, controller.OnClickQuit, height: Buttons.AnswerHeight), Buttons.Main(Words.NextBattle, controller.OnClickNext, Signs.Play, Buttons.AnswerHeight)));
        return new("Results")
        {
            controller, new Node("BackEndManager") { new BackEndManager() }, new Node("Camera") { new Camera { IsMain = true } },
            new Node("Screen") { new ScreenLayer(), Frames.Ground(), panel.Pad(60, 40).Wide(Windows.Width).With(Frames.Window()).Named("Panel") },
        };
    }

    private static Node Line(Phrase name, int value, Color? color = null) =>
        Kit.Row(Kit.Text(name, Theme.Lead, Theme.Soft), Kit.Space(), Kit.Value(Theme.Thousands(value), Theme.Title, color)).Named(name.Name);
}
