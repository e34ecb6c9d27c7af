namespace Fenwaith.Game;

// Random decisions for the long-term goals of bots, and the list of vehicles near each bot.
public sealed partial class AIManager
{
    /// <summary>Horizontal distance within which another vehicle counts as nearby, in metres.</summary>
    private const float TankIsNearByDistance = 20;

    private int _checkProximity;

    /// <summary>Makes random yes-or-no decisions with a given probability, and pauses after each one.</summary>
    public sealed class Chance(float chancePct, float pauseSeconds)
    {
        private double _nextDecisionTime;

        /// <returns>1 for yes, -1 for no, and 0 during the pause after a decision.</returns>
        public int Toss()
        {
            if (Clock.Now < _nextDecisionTime) return 0;
            _nextDecisionTime = Clock.Now + pauseSeconds;
            return GetChance(chancePct) ? 1 : -1;
        }
    }

    public static bool GetChance(float chancePct) => Dice.NextFloat(0, 1) * 100 < chancePct;

    public static bool IsAnyLiveTankNearby(AIController bot) => bot.GetProximityCount() > 0;

    /// <summary>Switches the bot's goal: a guard starts to attack, and any other bot becomes a guard.</summary>
    public static void AssignNewGoal(AIController bot) => bot.SetGoal(bot.goal is AIGoal_Guard ? new AIGoal_Attack() : new AIGoal_Guard());

    /// <summary>Updates the list of nearby vehicles of one bot per frame, and counts the vehicles left in the battle.</summary>
    private void CheckProximity()
    {
        if (_aiControllers.Count == 0) return;
        var bot = _aiControllers[_checkProximity++ % _aiControllers.Count];
        bot.ClearProximity();
        _vehiclesLeftCount = 0;
        foreach (var vehicle in _tankCtrls)
        {
            if (vehicle.IsGone || vehicle.IsDestroyed) continue;
            _vehiclesLeftCount++;
            if (vehicle.Node != bot.Node && bot.DistanceTo(vehicle) < TankIsNearByDistance) bot.AddProximity(vehicle);
        }
    }
}
