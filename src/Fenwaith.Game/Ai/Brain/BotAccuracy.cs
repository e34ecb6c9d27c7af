namespace Fenwaith.Game;

/// <summary>Decides which of a bot's shots hit. Its accuracy depends on the target and on the bot's skill.</summary>
internal sealed class BotAccuracy(AIController bot, BotVision vision)
{
    private const float MinMissMetres = 4, MaxMissMetres = 15; // distance between the target and a shot that misses it
    private const float LongRangeMetres = 280; // beyond it, the accuracy no longer falls
    private const float LongRangeAccuracyLoss = 0.5f;
    private const float MinMovingKmh = 12;
    private const float MovingTargetAccuracyFactor = 0.9f;
    private const float HastyFireSeconds = 1; // a bot's first shots at a new target are less accurate
    private const float HastyFireAccuracyFactor = 0.4f;
    private const float LeniencyAccuracyFactor = 0.1f; // accuracy at full leniency, which is for new players

    /// <summary>Returns the point that a shot hits: the one at which the bot aims or, if the bot is meant to miss, one beside it.</summary>
    public Vector3 ChooseHitPoint(Node gun, Vector3 aimedPoint)
    {
        if (DecideToHit()) return aimedPoint;
        var missPoint = Horizontal.ChoosePointAround(aimedPoint, MinMissMetres, MaxMissMetres);
        var isAhead = Vector3.Dot(missPoint - gun.Position, gun.Forward) > 0; // shells can't fly backwards
        return isAhead ? missPoint : aimedPoint;
    }

    /// <summary>Decides at random whether the next shot hits.</summary>
    public bool DecideToHit() => vision.Target is { } target && Dice.NextFloat(0, 1) < GetAccuracy(target);

    private float GetAccuracy(VehicleController target)
    {
        var rangeFraction = Math.Min(1, Vector3.Distance(target.Node.Position, bot.Node.Position) / LongRangeMetres);
        var accuracy = bot.GetAbility(ParameterType.ScatteringOfShotting) * (1 - LongRangeAccuracyLoss * rangeFraction);
        if (target.CurrentSpeed > MinMovingKmh) accuracy *= MovingTargetAccuracyFactor;
        accuracy *= float.Lerp(1, LeniencyAccuracyFactor, bot.GetLeniency(target));
        return Clock.Now < vision.ReadyToFireTime + HastyFireSeconds ? accuracy * HastyFireAccuracyFactor : accuracy;
    }
}
