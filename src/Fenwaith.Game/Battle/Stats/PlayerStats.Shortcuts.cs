namespace Fenwaith.Game;

// The parts of the reward, under their short names.
public sealed partial class PlayerStats
{
    public static float BackendCoef => BattleReward.ServerCoinsFactor;
    public float NormalizedBR => Reward.Performance;
    public int BR => Reward.BattleRating;
    public int XP => Reward.Experience;
    public int Coins => Reward.Coins;
    public int Gold => Reward.Gold;
    public IEnumerable<(MedalType Type, int Gold)> Medals => Reward.Medals;
    public int CtfBonus => Reward.ObjectiveBonus;
    public int TierBonus => Reward.TierBonus;
    public int TotalCoins => Reward.TotalCoins;
    public float GetAceTankBonus() => Reward.VehicleCoinsFactor;
}
