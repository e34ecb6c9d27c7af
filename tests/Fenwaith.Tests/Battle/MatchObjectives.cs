using Fenwaith.Game;
using static Fenwaith.Tests.MatchActions;

namespace Fenwaith.Tests;

/// <summary>Adds flags and bases to a <see cref="Match"/>. Those of the two teams are 80 m apart.</summary>
internal static class MatchObjectives
{
    /// <summary>The z position of team A's flag or base in metres.</summary>
    public const float Home = 450;

    /// <summary>The z position of team B's flag or base in metres.</summary>
    public const float Enemies = 530;

    /// <summary>Moves the player's vehicle to this z position, next to the other players' vehicles.</summary>
    public static void MoveVehicleTo(float z) =>
        Own.ParametersController!.MoveToPosition(new(555 + Own.PlayerId * 4, 5.3f, z), Own.Node.Position);

    public static void AddFlags() =>
        AddObjectives(new() { Flags = [CreateFlag(isTeamA: true, Home), CreateFlag(isTeamA: false, Enemies)] });

    public static void AddBases() =>
        AddObjectives(new() { Bases = [Base(isTeamA: true, Home), Base(isTeamA: false, Enemies)] });

    /// <summary>
    /// Adds the flags or bases. Also adds jump pads everywhere, because games accept sudden moves of remote vehicles only from a jump pad.
    /// </summary>
    private static void AddObjectives(CtfManager aims)
    {
        Scenes.Root.Add(new Node("CtfManager") { aims });
        foreach (var z in (ReadOnlySpan<float>)[Home, (Home + Enemies) / 2, Enemies])
            foreach (var x in (ReadOnlySpan<float>)[500, 562]) Scenes.Root.Add(new Node("Pad", at: new(x, 5, z)) { new Teleport() });
    }

    private static CtfFlag CreateFlag(bool isTeamA, float z)
    {
        var flag = new CtfFlag { IsTeamA = isTeamA, Radius = 12, TeamMaterial = new(MaterialKind.Solid, Color.White), Flag = new("Flag") };
        Scenes.Root.Add(new Node("Portal", at: new(562, 5, z)) { flag, flag.Flag });
        return flag;
    }

    private static CtbBase Base(bool isTeamA, float z)
    {
        var place = new CtbBase { IsTeamA = isTeamA, Radius = 12, TeamMaterial = new(MaterialKind.Solid, Color.White) };
        Scenes.Root.Add(new Node("Base", at: new(562, 5, z)) { place });
        return place;
    }
}
