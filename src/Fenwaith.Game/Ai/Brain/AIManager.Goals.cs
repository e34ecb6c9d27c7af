namespace Fenwaith.Game;

// Help for the goals of bots, and who is near whom.
public sealed partial class AIManager
{
    /// <summary>Metres on the map within which another vehicle is near.</summary>
    private const float TankIsNearByDistance = 20;

    private int _checkProximity;

    /// <summary>A decision by chance that holds for some seconds.</summary>
    public sealed class Chance(float chancePct, float pause)
    {
        private double _nextAt;

        /// <returns>1 for yes, -1 for no, 0 while the last one holds.</returns>
        public int Toss()
        {
            if (Clock.Now < _nextAt) return 0;
            _nextAt = Clock.Now + pause;
            return GetChance(chancePct) ? 1 : -1;
        }
    }

    public static bool GetChance(float chancePct) => Dice.Real(0, 1) * 100 < chancePct;

    public static bool IsAnyLiveTankNearby(AIController bot) => bot.GetProximityCount() > 0;

    /// <summary>A guard goes to attack, everybody else goes home.</summary>
    public static void AssignNewGoal(AIController bot) => bot.SetGoal(bot.goal is AIGoal_Guard ? new AIGoal_Attack() : new AIGoal_Guard());

    /// <summary>One bot after the other learns who is near it, and all how many are left.</summary>
    private void CheckProximity()
    {
        if (_aiControllers.Count == 0) return;
        var bot = _aiControllers[_checkProximity++ % _aiControllers.Count];
        bot.ClearProximity();
        _left = 0;
        foreach (var tank in _tankCtrls)
        {
            if (tank.IsGone || tank.IsDestroyed) continue;
            _left++;
            if (tank.Node != bot.Node && bot.DistanceTo(tank) < TankIsNearByDistance) bot.AddProximity(tank);
        }
    }
}
