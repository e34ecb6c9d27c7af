using Fenwaith.Game;
using static Fenwaith.Tests.MatchActions;

namespace Fenwaith.Tests;

/// <summary>Adds a flag or a base for each team to a <see cref="Match"/>, 80 m apart.</summary>
internal static class MatchObjectives
{
    /// <summary>The z position of team A's flag or base in metres.</summary>
    public const float TeamAObjectiveZ = 450;

    /// <summary>The z position of team B's flag or base in metres.</summary>
    public const float TeamBObjectiveZ = 530;

    /// <summary>Moves the player's vehicle to this z position, next to the other players' vehicles.</summary>
    public static void MoveVehicleTo(float z) =>
        OwnVehicle.ParametersController!.MoveToPosition(new(555 + OwnVehicle.PlayerId * 4, 5.3f, z), OwnVehicle.Node.Position);

    public static void AddFlags() =>
        AddObjectives(new() { Flags = [CreateFlag(isTeamA: true, TeamAObjectiveZ), CreateFlag(isTeamA: false, TeamBObjectiveZ)] });

    public static void AddBases() =>
        AddObjectives(new() { Bases = [CreateBase(isTeamA: true, TeamAObjectiveZ), CreateBase(isTeamA: false, TeamBObjectiveZ)] });

    /// <summary>
    /// Adds the flags or bases. Also adds jump pads everywhere, because games accept sudden moves of remote vehicles only from a jump pad.
    /// </summary>
    private static void AddObjectives(CtfManager ctfManager)
    {
        Scenes.Root.Add(new Node("CtfManager") { ctfManager });
        foreach (var z in (ReadOnlySpan<float>)[TeamAObjectiveZ, (TeamAObjectiveZ + TeamBObjectiveZ) / 2, TeamBObjectiveZ])
            foreach (var x in (ReadOnlySpan<float>)[500, 562]) Scenes.Root.Add(new Node("Pad", position: new(x, 5, z)) { new Teleport() });
    }

    private static CtfFlag CreateFlag(bool isTeamA, float z)
    {
        var flag = new CtfFlag { IsTeamA = isTeamA, Radius = 12, TeamMaterial = new(MaterialKind.Solid, Color.White), Flag = new("Flag") };
        Scenes.Root.Add(new Node("Portal", position: new(562, 5, z)) { flag, flag.Flag });
        return flag;
    }

    private static CtbBase CreateBase(bool isTeamA, float z)
    {
        var teamBase = new CtbBase { IsTeamA = isTeamA, Radius = 12, TeamMaterial = new(MaterialKind.Solid, Color.White) };
        Scenes.Root.Add(new Node("Base", position: new(562, 5, z)) { teamBase });
        return teamBase;
    }
}
