namespace Fenwaith.Net;

/// <summary>What a member may do in his clan, as it travels.</summary>
public static class ClanRoles
{
    public const int Soldier = 1, General = 2, Commander = 3, Recruiter = 4;
}
