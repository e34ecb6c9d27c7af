namespace Fenwaith.Content;

/// <summary>What the battle has come to and what it has earned.</summary>
public static class ResultsScreen
{
    private const float Width = 640, RowHeight = 46;

    [Scene(AppConstant.SceneGameResults)]
    internal static Node Build()
    {
        var (stats, own, controller) = (GameStats.Instance, GameStats.Instance.GetMyPlayerStats(), new PlainResults());
        var (title, color) = stats.GameResult switch
        {
            GameResultEnum.Victory => ("VICTORY", Theme.Good),
            GameResultEnum.Defeat => ("DEFEAT", Theme.Bad),
            GameResultEnum.Draw => ("DRAW", Theme.Text),
            GameResultEnum.NetError => ("CONNECTION LOST", Theme.Soft),
            _ => ("BATTLE LEFT", Theme.Soft),
        };
        var panel = new Node("Panel", at: new(0, 20, 0), size: new(Width, 560)) { Frames.Window(), Row("Result", new(0, 205, 0), Frames.Text(title, Theme.Huge, color, weight: FontWeight.Bold)) };
        (string Name, string Value, Color Color)[] rows =
        [
            ("Destroyed", Theme.Thousands(own.Kills), Theme.Text), ("Damage", Theme.Thousands(own.Damage), Theme.Text), ("Hits", Theme.Thousands(own.Hits), Theme.Text),
            ("Experience", Theme.Thousands(own.XP), Theme.Text), ("Coins", Theme.Thousands(own.TotalCoins), Theme.Coin), ("Gold", Theme.Thousands(own.Gold), Theme.Gold),
        ];
        for (var i = 0; i < rows.Length; i++)
        {
            var at = new Vector3(0, 115 - i * RowHeight, 0);
            panel.Add(Row(rows[i].Name + "Name", at, Frames.Text(rows[i].Name, Theme.Lead, Theme.Soft, side: -1)));
            panel.Add(Row(rows[i].Name, at, Frames.Text(rows[i].Value, Theme.Title, rows[i].Color, side: 1, weight: FontWeight.SemiBold)));
        }
        panel.Add(Buttons.Quiet("Quit the game", new(-130, -205, 0), controller.OnClickQuit, new(220, 60)));
        panel.Add(Buttons.Main("Next battle", new(130, -205, 0), controller.OnClickNext, new(220, 60), Signs.Play));
        panel.Add(Frames.Key("Enter", new(130, -252, 0)));
        return new("Results") { controller, new Node("BackEndManager") { new BackEndManager() }, new Node("Camera") { new Camera { IsMain = true } }, new Node("Screen") { new ScreenLayer(), Frames.Ground(), panel } };
    }

    private static Node Row(string name, Vector3 at, Label text) => new(name, at: at, size: new(Width - 160, RowHeight)) { text };
}
