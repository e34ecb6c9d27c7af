namespace Fenwaith.Game;

/// <summary>Decides which of a bot's shots hit. Its accuracy depends on the target and on the bot's skill.</summary>
internal sealed class BotAccuracy(AIController bot, BotVision vision)
{
    private const float MissSpreadMetres = 15;
    private const float LongRangeMetres = 280; // beyond it, the accuracy no longer falls
    private const float LongRangeAccuracyLoss = 0.5f;
    private const float MinMovingKmh = 12;
    private const float MovingTargetAccuracyFactor = 0.9f;
    private const float HastyFireSeconds = 1; // a bot's first shots at a new target are less accurate
    private const float HastyFireAccuracyFactor = 0.4f;
    private const float LeniencyAccuracyFactor = 0.1f; // accuracy at full leniency, which is for new players

    /// <summary>Decides at random whether the next shot is accurate.</summary>
    /// <returns>The deviation in metres: 0 for an accurate shot, and otherwise <see cref="MissSpreadMetres"/>.</returns>
    public float ChooseShotDeviation()
    {
        if (vision.Target is not { } target) return MissSpreadMetres;
        return Dice.NextFloat(0, 1) < GetAccuracy(target) ? 0 : MissSpreadMetres;
    }

    private float GetAccuracy(VehicleController target)
    {
        var rangeFraction = Math.Min(1, Vector3.Distance(target.Node.Position, bot.Node.Position) / LongRangeMetres);
        var accuracy = bot.GetAbility(ParameterType.ScatteringOfShotting) * (1 - LongRangeAccuracyLoss * rangeFraction);
        if (target.CurrentSpeed > MinMovingKmh) accuracy *= MovingTargetAccuracyFactor;
        accuracy *= float.Lerp(1, LeniencyAccuracyFactor, bot.GetLeniency(target));
        return Clock.Now < vision.ReadyToFireTime + HastyFireSeconds ? accuracy * HastyFireAccuracyFactor : accuracy;
    }
}
