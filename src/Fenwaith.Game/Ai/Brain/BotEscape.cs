namespace Fenwaith.Game;

/// <summary>Frees a stuck bot, usually by reversing.</summary>
internal sealed class BotEscape(AIController bot)
{
    private const float NoReverseSeconds = 8; // a bot that got stuck in reverse only drives forwards for a while
    private const float MinFreeDistance = 7; // behind the bot, for reversing

    private bool _hasTriedTurning;
    private int _attemptCount;
    private double _noReverseEndTime;
    public bool CanReverse => Clock.Now > _noReverseEndTime;

    /// <summary>Makes the bot reverse. If something is behind it, the bot first turns on the spot.</summary>
    public void Begin(AITracksController controls, ObstacleAvoidance obstacleAvoidance)
    {
        var isStuckReversing = controls.IsReversing;
        if (isStuckReversing) _noReverseEndTime = Clock.Now + NoReverseSeconds;
        var canTurn = !_hasTriedTurning;
        var mustTurnFirst = canTurn && (isStuckReversing || _attemptCount++ % 3 == 2 || IsRearBlocked(obstacleAvoidance));
        if (controls.DesiredDirection is { } direction)
            obstacleAvoidance.MarkDirectionBlocked(isStuckReversing ? -Horizontal.Get(bot.Node.Forward) : direction);
        _hasTriedTurning = mustTurnFirst;
        bot.Commands.Begin(mustTurnFirst ? CreateTurn(controls) : new AICommand_MoveBack(Dice.NextFloat(1.5f, 3)));
    }

    private AICommand CreateTurn(AITracksController controls)
    {
        var isBlockedOnRight = Vector2.Dot(controls.DesiredDirection ?? default, Horizontal.Get(bot.Node.Right)) > 0;
        var seconds = Dice.NextFloat(0.6f, 2);
        return isBlockedOnRight ? new AICommand_RotateLeft(seconds) : new AICommand_RotateRight(seconds);
    }

    private bool IsRearBlocked(ObstacleAvoidance obstacleAvoidance)
    {
        var backwards = -Vector2.Normalize(Horizontal.Get(bot.Node.Forward));
        return obstacleAvoidance.GetFreeDistance(backwards, MinFreeDistance) < MinFreeDistance;
    }
}
