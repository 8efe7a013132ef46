/*
 * Counts how often Patiently.Do runs an action that fails as if another program held a file. The
 * order of the calls matters, because a wait that ran out shortens later ones until TakeHeart is
 * called.
 */
using Engine.Storage;

namespace Engine.Tests.Storage;

public sealed class PatientlyTests
{
    [Fact]
    public void What_another_program_holds_is_waited_for_but_in_vain_only_once()
    {
        Assert.Equal(3, CountAttempts(until: 3));
        Assert.True(CountAttempts() > 3);
        Assert.Equal(1, CountAttempts());
        Patiently.TakeHeart();
        Assert.Equal(3, CountAttempts(until: 3));
    }

    private static int CountAttempts(int until = int.MaxValue)
    {
        var attempts = 0;
        try { Patiently.Do(() => { if (++attempts < until) throw new IOException("held", unchecked((int)0x80070020)); }); }
        catch (IOException) { Assert.Equal(int.MaxValue, until); }
        return attempts;
    }
}
