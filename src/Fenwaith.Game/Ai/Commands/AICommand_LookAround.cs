namespace Fenwaith.Game;

/// <summary>Turns the turret while no enemy is in sight: ahead, to the last sighting by the team, or at random.</summary>
public sealed class AICommand_LookAround : AICommand
{
    private const float MinLookSeconds = 1, MaxLookSeconds = 4, LookDistance = 1000;

    private double _nextLookTime;
    private Vector3 _direction;

    public override void Update()
    {
        if (Bot.Vision.Target != null)
        {
            Finish();
            return;
        }
        if (Clock.Now >= _nextLookTime) ChooseDirection();
        Bot.AimPoint = Bot.Node.Position + (_direction == default ? Bot.Node.Forward : _direction) * LookDistance;
    }

    protected override void OnActivate() => ChooseDirection();

    private void ChooseDirection()
    {
        _nextLookTime = Clock.Now + Dice.NextFloat(MinLookSeconds, MaxLookSeconds);
        _direction = default;
        var looksInRandomDirection = Dice.NextInteger(0, 2) == 0;
        if (Bot.Manager?.Sightings.FindNearest(Bot) is { } sightingPosition && !looksInRandomDirection)
            _direction = Vector3.Normalize(sightingPosition - Bot.Node.Position);
        else if (looksInRandomDirection) _direction = Horizontal.ChoosePointAround(default, 1, 1);
    }
}
