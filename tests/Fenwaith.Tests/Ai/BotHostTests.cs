using Fenwaith.Content;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class BotHostTests
{
    [Fact]
    public void Bots_look_for_players_in_the_region_that_their_operator_has_chosen()
    {
        using var game = GameHost.Start(new GameOptions { Content = [typeof(Land).Assembly, typeof(AppConstant).Assembly] });
        GameNetwork.Net = new MemoryNet(seed: 1); // nobody answers there
        Scenes.Load(AppConstant.SceneMenuAI);
        game.Advance(1.5);
        Scenes.Find(Words.Region.Name)!.Find("Previous")!.Get<Button>()!.Clicked!(); // the last one of the list
        game.Press(Key.Enter);
        game.Advance(2);
        Assert.Equal((AppConstant.SceneLobbyAI, "us"), (Scenes.Name, Preferences.Text(GameNetwork.BestRegionPreference)));
    }
}
