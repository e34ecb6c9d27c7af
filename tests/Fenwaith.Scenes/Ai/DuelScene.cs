using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows two bots that fight each other from above, with one screenshot per second.</summary>
public abstract class DuelScene<TLand> : VisualScene where TLand : MapDesign, new()
{
    private const int Pictures = 9, EarliestSecond = 25, LatestSecond = 90;
    private const float DuelDistance = 60, Aside = 16, Above = 34;

    private readonly TLand _land = new();
    private readonly BotFight _fight = new();
    private readonly Camera _camera = new() { IsMain = true };

    public override Node Build() => new(Name) { _fight.On(_land), new Node("Camera") { _camera } };

    public override IEnumerator<Wait> Play()
    {
        _fight.Begin(_fight.Fight(_land, seed: 1));
        yield return Wait.Seconds(EarliestSecond);
        AIController? bot = null;
        for (var second = EarliestSecond; bot == null && second < LatestSecond; second++)
        {
            yield return Wait.Seconds(1);
            bot = AIManager.Instance!.Vehicles.Select(static vehicle => vehicle.aiController).FirstOrDefault(IsInDuel);
        }
        if (bot?.VisibleTank is not { } enemy) yield break;
        var side = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, enemy.Node.Position - bot.Node.Position));
        for (var i = 0; i < Pictures; i++)
        {
            var middle = (bot.Node.Position + enemy.Node.Position) / 2;
            var above = Math.Max(Above, Vector3.Distance(bot.Node.Position, enemy.Node.Position));
            var eye = middle + side * Aside + Vector3.UnitY * above;
            _camera.Node.Place(eye, Rotations.LookAlong(middle - eye, Vector3.UnitY));
            yield return Photograph($"{i}");
            yield return Wait.Seconds(1);
        }
    }

    /// <summary>Whether the bot and a nearby enemy see each other.</summary>
    private static bool IsInDuel(AIController? bot)
    {
        if (bot is not { tankController.IsDestroyed: false, VisibleTank: { IsDestroyed: false } enemy }) return false;
        if (enemy.aiController?.VisibleTank != bot.tankController) return false;
        return Vector3.Distance(enemy.Node.Position, bot.Node.Position) < DuelDistance;
    }
}

public sealed class DesertDuelScene : DuelScene<Desert>;
public sealed class VolcanoDuelScene : DuelScene<Volcano>;
public sealed class ArcticDuelScene : DuelScene<Arctic>;
