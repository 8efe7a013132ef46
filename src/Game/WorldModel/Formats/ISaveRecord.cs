namespace Game.WorldModel.Formats;

/// <summary>A record of a save file: an array of fields in an order that never changes. New fields go to its end.</summary>
public interface ISaveRecord<T> where T : class, ISaveRecord<T>, new()
{
    static abstract int FieldCount { get; }

    /// <summary>How many fields are written. Those at the end can be left out.</summary>
    static virtual int CountFields(T record) => T.FieldCount;

    /// <summary>Names every field once, in its order. The same list serves writing and reading.</summary>
    static abstract void Visit(T record, ref SaveFields fields);
}
