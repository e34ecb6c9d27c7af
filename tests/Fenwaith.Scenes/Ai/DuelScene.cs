using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows two bots that fight each other from above, with one screenshot per second.</summary>
public abstract class DuelScene<TMap> : VisualScene where TMap : MapDesign, new()
{
    private const int ScreenshotCount = 9, SearchStartSeconds = 25, SearchEndSeconds = 90;
    private const float MaxDuelDistance = 60, CameraSideOffset = 16, MinCameraHeight = 34;

    private readonly TMap _map = new();
    private readonly BotBattle _battle = new();
    private readonly Camera _camera = new() { IsMain = true };

    public override Node Build() => new(Name) { _battle.BuildScene(_map), new Node("Camera") { _camera } };

    public override IEnumerator<Wait> Play()
    {
        _battle.Begin(_battle.RunBattle(_map, seed: 1));
        yield return Wait.ForSeconds(SearchStartSeconds);
        AIController? bot = null;
        for (var second = SearchStartSeconds; bot == null && second < SearchEndSeconds; second++)
        {
            yield return Wait.ForSeconds(1);
            bot = AIManager.Instance!.Vehicles.Select(static vehicle => vehicle.aiController).FirstOrDefault(IsInDuel);
        }
        if (bot?.Vision.Target is not { } enemy) yield break;
        var sideDirection = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, enemy.Node.Position - bot.Node.Position));
        for (var i = 0; i < ScreenshotCount; i++)
        {
            var centre = (bot.Node.Position + enemy.Node.Position) / 2;
            var height = Math.Max(MinCameraHeight, Vector3.Distance(bot.Node.Position, enemy.Node.Position));
            var cameraPosition = centre + sideDirection * CameraSideOffset + Vector3.UnitY * height;
            _camera.Node.Place(cameraPosition, Rotations.LookAlong(centre - cameraPosition, Vector3.UnitY));
            yield return TakeScreenshot($"{i}");
            yield return Wait.ForSeconds(1);
        }
    }

    /// <summary>Whether the bot and a nearby enemy see each other.</summary>
    private static bool IsInDuel(AIController? bot)
    {
        if (bot is not { Vehicle.IsDestroyed: false, VisibleTank: { IsDestroyed: false } enemy }) return false;
        if (enemy.aiController?.Vision.Target != bot.Vehicle) return false;
        return Vector3.Distance(enemy.Node.Position, bot.Node.Position) < MaxDuelDistance;
    }
}

public sealed class DesertDuelScene : DuelScene<Desert>;
public sealed class VolcanoDuelScene : DuelScene<Volcano>;
public sealed class ArcticDuelScene : DuelScene<Arctic>;
