# The soldiers as their level dresses them: type x 1000 + level. People2 draws what they have in common.
import people2
from people2 import *
PEOPLE={'infantry':1,'rider':2,'archer':4,'catapult':8}
# colours of the second level, and what the first and the third have in their place
DRESS={'infantry':{'#4a78b5':('#b98a52','#7a4fa0'),'#2d4f80':('#8d6636','#5b3880'),'td':('#b98449','td'),'#c4473a':('#a5703c','#c4473a'),'#6f6450':('#7a5a3a','#4c5862'),'#a89a7e':('#a5805a','#7d8a96')},
'archer':{'#6f9f45':('#b3a06a','#2f7ba0'),'#4c7a35':('#8a774a','#235d7a'),'#c4473a':('#fff3da','#f6d36b'),'#8d5c32':('#8d5c32','#4c5862'),'#a5703c':('#a5703c','#7d8a96')},
'rider':{'#4a78b5':('#b98a52','#7a4fa0'),'td':('#b98449','td'),'#c4473a':('#8d5c32','#7a4fa0'),'#a5683a':('#a5683a','#d9d4c8'),'#7a4a28':('#7a4a28','#a39a8a'),'#4a2f1a':('#4a2f1a','#6f6450'),'#cfd6dc':('#d8b58a','#cfd6dc')},
'catapult':{'#b07a43':('#c9a06a','#7a5236'),'#8d5c32':('#a5805a','#5a3a24'),'#c9945c':('#d8b58a','#9a6c40')}}
def dressed(kind,level):
    taken={}
    people2.save=lambda folder,name,s: taken.update(s=s)
    (soldier if kind in('infantry','archer') else globals()[kind])(*((kind,'idle') if kind in('infantry','archer') else ('idle',)))
    s=taken['s']
    if level!=2:
        for h in s.sh:
            for k in('fill','col'):
                if h.get(k) in DRESS[kind]: h[k]=DRESS[kind][h[k]][level==3]
    n=len(s.sh)
    if level==3: # a banner on the back, and gold
        x=dict(infantry=40,archer=50,rider=40,catapult=64)[kind]; y=dict(infantry=96,archer=92,rider=74,catapult=74)[kind]
        top=dict(infantry=16,archer=14,rider=10,catapult=8)[kind]; w=-26 if kind!='catapult' else 30
        s.limb('M%g %gV%g'%(x,y,top),3.4,'#b9802a'); s.p('M%g %gL%g %gL%g %gL%g %gL%g %gZ'%(x,top+2,x+w,top+5,x+w*.7,top+14,x+w,top+23,x,top+26),{'infantry':'#7a4fa0','archer':'#2f7ba0','rider':'#7a4fa0','catapult':'#c4473a'}[kind]); s.e(x+w*.42,top+14,4,4,'#f6d36b')
        s.sh=s.sh[n:]+s.sh[:n]


        if kind=='catapult': s.p('M62 60l6 -6 6 6 -6 6Z','#f6d36b')
    if level==1 and kind=='catapult': s.e(78,104,8,8,'#a89a7e')
    people2.save=save; save('people','soldier_%d'%(PEOPLE[kind]*1000+level),s)
for k in PEOPLE:
    for l in(1,2,3): dressed(k,l)
