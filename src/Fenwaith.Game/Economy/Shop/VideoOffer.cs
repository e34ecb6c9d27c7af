namespace Fenwaith.Game;

/// <summary>Offers coins for watching a video after a battle.</summary>
public class VideoOffer : Component
{
    private const int MaxClicks = 3; // per battle, even if the player skips the videos
    private const int BaseCoins = 500, BattleCoinsPercent = 20; // a fixed amount, and a part of the coins from the battle
    private const double BalanceDelaySeconds = 1;

    public required Rewards Rewards { get; init; }
    public required Node FreeCoinsButton { get; init; }
    public required FreeCoinsOffer GiftOffer { get; init; } // offered first, in the same place, without a video

    private int _clickCount;

    public override void OnFrame()
    {
        FreeCoinsButton.IsOn = GiftOffer.IsOver && _clickCount < MaxClicks && RewardedVideos.IsReady && FreeCoinsOffer.AreFreeCoinsEnabled;
    }

    public void OnClickFreeCoins()
    {
        _clickCount++;
        var coins = GetCoins(GameStats.Instance.GetMyPlayerStats().Coins);
        RewardedVideos.Show(onWatched: () =>
        {
            Rewards.Pay("ADS Coins", coins, BalanceDelaySeconds);
            ReceivedGoodsWindow.Show(UiText.ThankYou, UiText.VideoReward, new(Coins: coins));
        });
    }

    /// <param name="battleCoins">Coins earned by fighting, without bonuses for flags and the tier.</param>
    public static int GetCoins(int battleCoins)
    {
        var battleBonus = battleCoins * BattleCoinsPercent / 100f;
        return (int)MathF.Round(BaseCoins + battleBonus);
    }
}
