namespace Fenwaith.Game;

// Random decisions and positions for bots.
public sealed partial class AIManager
{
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

    /// <summary>A random position at the same height, at least minDistance and at most maxDistance away.</summary>
    public static Vector3 GenerateRandomPositionAround(Vector3 centrePosition, float minDistance, float maxDistance)
    {
        var (sin, cos) = MathF.SinCos(Dice.NextFloat(0, MathF.Tau));
        return centrePosition + new Vector3(cos, 0, sin) * Dice.NextFloat(minDistance, maxDistance);
    }
}
