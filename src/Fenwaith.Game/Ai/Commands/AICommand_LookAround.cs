namespace Fenwaith.Game;

/// <summary>Turns the turret while no enemy is in sight: ahead, to the last sighting by the team, or at random.</summary>
public sealed class AICommand_LookAround : AICommand
{
    private const float MinLookSeconds = 1, MaxLookSeconds = 4, LookDistance = 1000;

    private double _nextLookTime;
    private Vector3? _direction; // null to look ahead

    public override void Update()
    {
        if (Bot.Vision.Target != null)
        {
            Finish();
            return;
        }
        if (Clock.Now >= _nextLookTime) ChooseDirection();
        Bot.AimPoint = Bot.Node.Position + (_direction ?? Bot.Node.Forward) * LookDistance;
    }

    protected override void OnActivate() => ChooseDirection();

    private void ChooseDirection()
    {
        _nextLookTime = Clock.Now + Dice.NextFloat(MinLookSeconds, MaxLookSeconds);
        var looksInRandomDirection = Dice.NextInteger(0, 2) == 0;
        if (looksInRandomDirection) _direction = Horizontal.ChoosePointAround(centre: default, minDistance: 1, maxDistance: 1);
        else if (Bot.Manager?.Sightings.FindNearest(Bot) is { } sightingPosition)
            _direction = Vector3.Normalize(sightingPosition - Bot.Node.Position);
        else _direction = null;
    }
}
