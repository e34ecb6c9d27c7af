namespace Fenwaith.Game;

public sealed partial class AIManager
{
    /// <summary>Makes random yes-or-no decisions with a given probability, and pauses after each one.</summary>
    public sealed class Chance(float chancePct, float pauseSeconds)
    {
        private double _nextDecisionTime;

        /// <returns>Null during the pause after a decision.</returns>
        public bool? Decide()
        {
            if (Clock.Now < _nextDecisionTime) return null;
            _nextDecisionTime = Clock.Now + pauseSeconds;
            return GetChance(chancePct);
        }

        /// <returns>1 for yes, -1 for no, and 0 during the pause.</returns>
        public int Toss() => Decide() switch { true => 1, false => -1, null => 0 };
    }

    public static bool GetChance(float chancePct) => Dice.NextFloat(0, 1) * 100 < chancePct;
}
