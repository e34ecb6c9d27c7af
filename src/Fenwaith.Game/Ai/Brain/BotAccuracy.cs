namespace Fenwaith.Game;

/// <summary>Decides which of a bot's shots hit. Its accuracy depends on the target and on the bot's skill.</summary>
internal sealed class BotAccuracy(AIController bot, BotVision vision)
{
    private const float MissSpreadMetres = 15;

    /// <summary>Distance in metres at which a bot's accuracy has dropped to its minimum.</summary>
    private const float LongRangeMetres = 280;
    private const float LongRangeAccuracyLoss = 0.5f;

    /// <summary>Speed above which a target counts as moving, in km/h.</summary>
    private const float MinMovingKmh = 12;
    private const float MovingTargetAccuracyFactor = 0.9f;

    /// <summary>Seconds for which a bot aims less accurately after it has begun to fire at a new target.</summary>
    private const float HastyFireSeconds = 1;

    /// <summary>A bot's accuracy during its first shots at a new target, as a fraction of its normal accuracy.</summary>
    private const float HastyFireAccuracyFactor = 0.4f;

    /// <summary>A bot's accuracy at full leniency, as a fraction of its normal accuracy. Bots are lenient with new players.</summary>
    private const float LeniencyAccuracyFactor = 0.1f;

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
        var accuracy = bot.GetParameter(ParameterType.ScatteringOfShotting) * (1 - LongRangeAccuracyLoss * rangeFraction);
        if (target.CurrentSpeed > MinMovingKmh) accuracy *= MovingTargetAccuracyFactor;
        accuracy *= float.Lerp(1, LeniencyAccuracyFactor, bot.GetLeniency(target));
        return Clock.Now < vision.ReadyToFireTime + HastyFireSeconds ? accuracy * HastyFireAccuracyFactor : accuracy;
    }
}
