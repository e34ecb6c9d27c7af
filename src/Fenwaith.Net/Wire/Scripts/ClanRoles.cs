namespace Fenwaith.Net;

/// <summary>What a member may do in his clan, as it travels.</summary>
public static class ClanRoles
{
    public const int Soldier = 1, General = 2, Commander = 3, Recruiter = 4;
    public const int MostMembers = 50;

    /// <summary>How many of a clan may have that rank.</summary>
    public static int Most(int role) => role switch { Soldier => MostMembers, General => 1, Commander => 5, Recruiter => 3, _ => 0 };
}
