namespace Fenwaith.Game;

/// <summary>
/// Turns the turret while no enemy is in sight: ahead, to where the bot's team has seen an enemy, or in a random direction.
/// </summary>
public sealed class AICommand_LookAround : AICommand
{
    private const float ShortestLook = 1, LongestLook = 4, FarMetres = 1000;

    private double _nextLookAt;
    private Vector3 _direction;

    public override void Update()
    {
        if (Bot.VisibleTank != null)
        {
            Finish();
            return;
        }
        if (Clock.Now >= _nextLookAt) ChooseDirection();
        Bot.lookAtPosition = Bot.Node.Position + (_direction == default ? Bot.Node.Forward : _direction) * FarMetres;
    }

    protected override void OnActivate() => ChooseDirection();

    private void ChooseDirection()
    {
        _nextLookAt = Clock.Now + Dice.NextFloat(ShortestLook, LongestLook);
        _direction = default;
        var isCurious = Dice.NextInteger(0, 2) == 0;
        if (AIManager.Instance?.FindSighting(Bot) is { } place && !isCurious)
            _direction = Vector3.Normalize(place - Bot.Node.Position);
        else if (isCurious) _direction = AIManager.GenerateRandomPositionAround(default, 1, 1);
    }
}
