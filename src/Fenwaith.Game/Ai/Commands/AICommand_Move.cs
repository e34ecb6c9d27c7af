namespace Fenwaith.Game;

/// <summary>Makes the bot drive to a position. Ends on arrival, or if there is no path.</summary>
public sealed partial class AICommand_Move(Vector3 targetPos) : AICommand
{
    public Vector3 Destination => targetPos;

    protected override void OnActivate() => Bot.Driver.DriveTo(targetPos);

    public override void Update()
    {
        if (!Bot.Driver.IsUnderWay) Finish();
    }
}
