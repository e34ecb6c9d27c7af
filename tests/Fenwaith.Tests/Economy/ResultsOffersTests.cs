using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class ResultsOffersTests : IDisposable
{
    private static UserSettings Settings => UserSettings.Instance;

    /// <summary>Removes the environment variables, because other tests run in the same process.</summary>
    public void Dispose()
    {
        string[] names = ["RATE", "WEB", "PROMOTED_HV", "PROMOTED_PL"];
        foreach (var name in names) Environment.SetEnvironmentVariable($"FENWAITH_{name}", null);
    }

    [Theory]
    [InlineData(GameResultEnum.Victory, 2, false, 1, "DoYouLikeIt")]
    [InlineData(GameResultEnum.Victory, 1, false, 1, "")]
    [InlineData(GameResultEnum.Defeat, 9, false, 1, "")]
    [InlineData(GameResultEnum.Victory, 9, false, 0, "")]
    [InlineData(GameResultEnum.Victory, 7, true, 1, "MeetPlayers")]
    [InlineData(GameResultEnum.Victory, 6, true, 1, "")]
    public void Rating_question_is_shown_only_to_winners_who_have_not_answered(
        GameResultEnum result, int victoryCount, bool hasRated, int ratingSetting, string questionName)
    {
        using var game = StartGame(out var ratingRequest);
        GameStats.Instance.GameIsOver(result, 100, 30);
        new TankStats(TankManager.AlwaysUnlockedTankId) { Wins = victoryCount }.SaveTankStats();
        Settings.IsAppRated = hasRated;
        Preferences.Set("rateus", ratingSetting);
        ratingRequest.ShowQuestion(GameStats.Instance.GameResult);
        var expectedText = questionName switch { "DoYouLikeIt" => UiText.DoYouLikeIt, "MeetPlayers" => UiText.MeetPlayers, _ => "" };
        Assert.Equal(expectedText, ratingRequest.QuestionLabel.Text);
    }

    [Theory, ExpectsErrors("Can't open https://fenwaith.example/rate", "There is no window")]
    [InlineData(1, true, RatingPrompt.RewardCoins)]
    [InlineData(0, true, 0)]
    [InlineData(1, false, 0)]
    public void Rating_reward_is_paid_at_most_once(int rewardSetting, bool hasBrowser, int coins)
    {
        using var game = StartGame(out var ratingRequest);
        if (!hasBrowser) App.LinkOpener = static _ => throw new InvalidOperationException("no browser");
        GameStats.Instance.GameIsOver(GameResultEnum.Victory, 100, 30);
        new TankStats(TankManager.AlwaysUnlockedTankId) { Wins = 3 }.SaveTankStats();
        Preferences.Set("rateus", 1);
        Preferences.Set("rateustext", rewardSetting);
        ratingRequest.ShowQuestion(GameStats.Instance.GameResult);
        ratingRequest.OnClickYes();
        ratingRequest.OnClickYes();
        ratingRequest.ShowQuestion(GameStats.Instance.GameResult);
        ratingRequest.OnClickYes();
        Assert.Equal((4000 + coins, hasBrowser), (Settings.Coins, Settings.IsAppRated));
    }

    [Fact]
    public void Promoted_games_are_chosen_at_random_by_weight()
    {
        using var game = TestGame.StartGame(new() { Seed = 1 });
        Environment.SetEnvironmentVariable("FENWAITH_PROMOTED_HV", "https://a.example A");
        Environment.SetEnvironmentVariable("FENWAITH_PROMOTED_PL", "https://b.example B");
        Assert.Null(PromotedGame.ChooseRandom());
        Preferences.Set("procHV", 50);
        Preferences.Set("procPL", 20);
        Preferences.Set("procFW", 20);
        var gameNames = Enumerable.Range(0, 2000).Select(static _ => PromotedGame.ChooseRandom()?.Name ?? "");
        var countByName = gameNames.CountBy(static name => name).ToDictionary();
        Assert.InRange(countByName["A"], 900, 1100);
        Assert.InRange(countByName["B"], 330, 470);
        Assert.InRange(countByName[""], 520, 680); // 10 % of the draws choose no game, and 20 % the third game, which isn't configured
        var refusalTexts = Enumerable.Range(0, 50).Select(static _ => PromotedGame.ChooseRefusalText()).ToArray();
        Assert.DoesNotContain(refusalTexts.Zip(refusalTexts.Skip(1)), static pair => pair.First == pair.Second);
    }

    private static GameHost StartGame(out RatingPrompt ratingRequest)
    {
        Environment.SetEnvironmentVariable("FENWAITH_RATE", "https://fenwaith.example/rate"); // this variable is read when the game starts
        Environment.SetEnvironmentVariable("FENWAITH_WEB", "https://fenwaith.example");
        var game = TestGame.StartGame();
        App.LinkOpener = static _ => { };
        ratingRequest = ResultsOffers.CreateRatingRequest(UserSettings.Instance, UserManager.Instance.Rewards);
        Scenes.Root.Add(new Node("Results") { new ScreenLayer(), ratingRequest.Node });
        game.Advance(0.1);
        return game;
    }
}
