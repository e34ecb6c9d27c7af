using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class ResultsPageTests
{
    /// <summary>As for a bot host whose line broke before the battle began.</summary>
    [Theory]
    [InlineData(false, AppConstant.SceneGameResults)]
    [InlineData(true, AppConstant.SceneLobbyAI)]
    public void Without_any_record_it_shows_zeros_and_leads_on(bool isBotHost, string scene)
    {
        using var game = TestGame.Start(new() { Content = [typeof(Land).Assembly, typeof(AppConstant).Assembly], Seed = 1 });
        (GameNetwork.IsOfflineGame, MenuAiManager.IsActiveAI) = (false, isBotHost);
        Scenes.Load(AppConstant.SceneGameResults);
        game.Advance(8);
        var own = GameStats.Instance.GetMyPlayerStats();
        Assert.Equal((0, 0, 0), (own.XP, own.TotalCoins, own.Gold));
        Assert.NotNull(Scenes.Find(Words.MainMenu.Name));
        game.Advance(4);
        Assert.Equal(scene, Scenes.Name);
    }
}
