namespace Game.WorldModel.Formats;

/// <summary>A record in a save file, stored as an array of fields. Their order must never change, and new fields go to the end.</summary>
public interface ISaveRecord<T> where T : class, ISaveRecord<T>, new()
{
    static abstract int FieldCount { get; }

    /// <summary>Returns how many fields are written. Those at the end can be left out.</summary>
    static virtual int CountFields(T record) => T.FieldCount;

    /// <summary>Passes every field to <paramref name="fields"/> once, in the order of the file. Serves both writing and reading.</summary>
    static abstract void Visit(T record, ref SaveFields fields);
}
