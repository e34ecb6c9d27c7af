namespace Fenwaith.Game;

/// <summary>
/// Turns the turret while no enemy is in sight: ahead, to where the bot's side has seen an enemy, or in a random direction.
/// </summary>
public sealed class AICommand_LookAround : AICommand
{
    private const float ShortestLook = 1, LongestLook = 4, FarMetres = 1000;

    private double _looksElsewhereAt;
    private Vector3 _way;

    public override void Update()
    {
        if (Bot.VisibleTank != null)
        {
            Finish();
            return;
        }
        if (Clock.Now >= _looksElsewhereAt) LookElsewhere();
        Bot.lookAtPosition = Bot.Node.Position + (_way == default ? Bot.Node.Forward : _way) * FarMetres;
    }

    protected override void OnActivate() => LookElsewhere();

    private void LookElsewhere()
    {
        _looksElsewhereAt = Clock.Now + Dice.NextFloat(ShortestLook, LongestLook);
        _way = default;
        var isCurious = Dice.NextInteger(0, 2) == 0;
        if (AIManager.Instance?.FindSighting(Bot) is { } place && !isCurious) _way = Vector3.Normalize(place - Bot.Node.Position);
        else if (isCurious) _way = AIManager.GenerateRandomPositionAround(default, 1, 1);
    }
}
